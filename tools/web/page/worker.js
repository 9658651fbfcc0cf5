// Answers for the network with what is kept. Which version of the game that is, page/versions.js decides.
const kept = caches.open("versions");
const find = (request) => kept.then((cache) => cache.match(request)).catch(() => undefined); // or the network has to do

// When the phone's storage has damaged it, Firefox would show an empty page for ever.
const findWhole = async (name) => {
    const page = await find(name);
    const text = await page?.clone().text().catch(() => "");
    return text?.includes("</html>") ? page : undefined;
};

// A newer version gets one try. Once its title was shown, it is the one that is kept. A full phone doesn't hold its files,
// so without a network the one before is played on.
const findPage = async () => {
    const next = navigator.onLine ? await findWhole("next") : undefined;
    if (next) await (await kept).delete("next");
    return next ?? findWhole("./");
};

addEventListener("install", () => skipWaiting());
addEventListener("activate", (event) => event.waitUntil(clients.claim()));
addEventListener("fetch", (event) => {
    const {request} = event;
    // The page has looked here for what it fetches itself, and couldn't give up a download in Firefox that went this way.
    const isFetched = request.destination === "";
    if (isFetched || request.method !== "GET" || !request.url.startsWith(registration.scope)) return;
    const found = request.mode === "navigate" ? findPage() : find(request);
    event.respondWith(found.then((file) => file ?? fetch(request)));
});
