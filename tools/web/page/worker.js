// Answers for the network when there is none. What is kept, and which version of the game, page/versions.js decides.
const kept = caches.open("dusktide");
const find = (request) => kept.then((cache) => cache.match(request)).catch(() => undefined); // or the network has to do
const patience = 3000; // milliseconds

const newestPage = async (request) => {
    const old = find("./");
    const fresh = fetch(request).then((reply) => reply.ok ? reply : Promise.reject(reply));
    const late = new Promise((done) => setTimeout(done, patience)).then(() => old);
    const page = await Promise.race([fresh, late]).catch(() => old);
    return page ?? fresh.catch((reply) => reply instanceof Response ? reply : Response.error());
};

addEventListener("install", () => skipWaiting());
addEventListener("activate", (event) => event.waitUntil(clients.claim()));
addEventListener("fetch", (event) => {
    const {request} = event;
    if (request.method !== "GET" || !request.url.startsWith(registration.scope)) return;
    if (request.mode === "navigate") return event.respondWith(newestPage(request));
    event.respondWith(find(request).then((file) => file ?? fetch(request)));
});
