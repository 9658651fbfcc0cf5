// The program and small content come first and all at once, then pictures and sounds: what the game asks for before
// the rest, and that in the order of tools/web/pack.py. Fonts for all that players may type come only once it is typed.
const triesToBegin = 5;
const start = patiently(() => getBytes(names.start), triesToBegin);
const code = patiently(async () => {
    const {body} = await get(names.code); // not every server knows its type
    return WebAssembly.compileStreaming(new Response(body, {headers: {"Content-Type": "application/wasm"}}));
}, triesToBegin);
let gameHasBegun;
const begun = new Promise((done) => { gameHasBegun = done; });

const addFile = (address, bytes) => {
    const file = "/content/" + address;
    FS.mkdirTree(file.slice(0, file.lastIndexOf("/")));
    FS.createDataFile(file, null, bytes, true, false, true);
};
const unpack = (bytes) => {
    let at = 4 + new DataView(bytes.buffer).getUint32(0, true);
    for (const [address, size] of JSON.parse(new TextDecoder().decode(bytes.subarray(4, at))))
        addFile(address, bytes.subarray(at, at += size));
};

const coming = new Map(Object.entries(names.later)), wanted = new Set(), fetching = new Set();
const untyped = new Map(Object.entries(names.typed));
const awaits = (address) => {
    if (untyped.has(address)) {
        coming.set(address, untyped.get(address));
        untyped.delete(address);
        fetchFile(address); // at once: it may be kept when there is no network for the others
    }
    return coming.has(address) && Boolean(wanted.add(address));
};
const fetchFile = async (address) => {
    fetching.add(address);
    const bytes = await patiently(() => getBytes(coming.get(address)));
    await begun;
    addFile(address, bytes);
    for (const list of [coming, wanted, fetching]) list.delete(address);
    Module._ContentArrived();
};
const fetchNext = async () => {
    const address = [...wanted, ...coming.keys()].find((one) => !fetching.has(one));
    if (!address) return;
    await fetchFile(address);
    fetchNext();
};
Promise.all([start, code]).catch(() => {}).then(() => { for (let i = 0; i < 4; ++i) fetchNext(); });
