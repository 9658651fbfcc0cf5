// Answers for the network with what is kept. Which version of the game that is, page/versions.js decides.
const kept = caches.open("versions");
const find = (request) => kept.then((cache) => cache.match(request)).catch(() => undefined); // or the network has to do

// A newer version gets one try. Once its title was shown, it is the one that is kept.
const findPage = async () => {
    const next = await find("next");
    if (next) await (await kept).delete("next");
    return next ?? find("./");
};

addEventListener("install", () => skipWaiting());
addEventListener("activate", (event) => event.waitUntil(clients.claim()));
addEventListener("fetch", (event) => {
    const {request} = event;
    if (request.method !== "GET" || !request.url.startsWith(registration.scope) || request.cache === "no-store") return;
    const found = request.mode === "navigate" ? findPage() : find(request);
    event.respondWith(found.then((file) => file ?? fetch(request)));
});
