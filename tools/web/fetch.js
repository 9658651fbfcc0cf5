// What may be asked, redirects and certificates are the browser's own business. Http.web.cpp is answered exactly once.
mergeInto(LibraryManager.library, {
    Fetch: function(id, method, address, type, body, size, silentSeconds, seconds) {
        const answer = (status, error, headers, bytes) => {
            const text = (value) => {
                const length = lengthBytesUTF8(value) + 1, at = _malloc(length);
                stringToUTF8(value, at, length);
                return at;
            };
            const e = text(error), h = text(headers), b = _malloc(bytes.length + 1);
            HEAPU8.set(bytes, b);
            _HttpAnswered(id, status, e, h, b, bytes.length);
            [e, h, b].forEach((at) => _free(at));
        };
        const stop = new AbortController(), how = {method: UTF8ToString(method), signal: stop.signal, cache: "no-store"};
        const giveUpAfter = (time) => setTimeout(() => stop.abort(), time * 1000);
        giveUpAfter(seconds);
        const isLong = size > 10000; // nobody tells how far such a body has come
        const silence = !isLong && giveUpAfter(silentSeconds);
        if (how.method !== "GET") {
            how.body = HEAPU8.slice(body, body + size);
            how.headers = {"Content-Type": UTF8ToString(type)};
        }
        fetch(UTF8ToString(address), how).then(async (reply) => {
            clearTimeout(silence);
            const bytes = new Uint8Array(await reply.arrayBuffer());
            const headers = [...reply.headers].map(([name, value]) => name + ":" + value).join("\n");
            return [reply.status, reply.ok ? "" : "HTTP " + reply.status, headers, bytes];
        }).catch((failure) => [0, String(failure), "", new Uint8Array()]).then((all) => answer(...all));
    },
});
