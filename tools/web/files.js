// Stands before the program in one file. The player's files live in the browser's database, and in memory while the game
// runs. All of them, a few dozen kilobytes, are written in one transaction, so that the database never holds half of a save.
{
    const playerFolder = "/player";

    // When Safari ends what keeps the files of a page that was put aside, only a new frame finds what begins in its place.
    // One for each place: whatever is still being written from a frame that is removed never answers.
    const frames = {};
    const keeper = (place) => (frames[place]?.contentWindow ?? self)[place];
    const renewKeeper = (place) => {
        frames[place]?.remove();
        frames[place] = document.body.appendChild(document.createElement("iframe"));
        frames[place].hidden = true;
    };

    const connect = () => new Promise((done, fail) => {
        const request = keeper("indexedDB").open("dusktide");
        request.onupgradeneeded = () => request.result.createObjectStore("files");
        request.onsuccess = () => {
            // A phone short of room throws away all that a page keeps, even while it is open.
            request.result.onclose = () => setTimeout(() => { if (writes) Module.keepFiles(); }, 1000);
            done(request.result);
        };
        request.onerror = () => fail(request.error);
    });
    const isSafari = navigator.vendor.startsWith("Apple");
    let database = connect(), transaction;
    const transact = async (mode, use) => {
        transaction = (await database).transaction("files", mode, {durability: "strict"});
        const over = new Promise((done, fail) => {
            transaction.oncomplete = done;
            // On a full phone Safari doesn't say why.
            transaction.onabort = () => fail(transaction.error ?? new DOMException("full", "QuotaExceededError"));
        });
        const result = use(transaction.objectStore("files"));
        // A page that is left hears no answer any more, so the browser must finish without it. Safari can't, and would also
        // refuse to give it up below.
        if (!isSafari) transaction.commit();
        await over;
        return result;
    };
    // Safari puts a page that is left aside in the middle of a save, and the next visit would find the database locked.
    if (isSafari)
        addEventListener("pagehide", ({persisted}) => {
            if (!persisted) return;
            database = new Promise(() => {});
            try {
                transaction.onabort = null; // no phone is full
                transaction.abort();
            } catch {
                // none is open
            }
        });
    // Some never answer, and all later saves would wait for that. Writing once more does no harm.
    const attempt = (mode, use, patience) => Promise.race([transact(mode, use), new Promise((_, fail) => {
        setTimeout(() => fail(new Error("no answer")), patience);
    })]);
    // Phones cut the connection of a page that was put aside, even in the middle of a transaction. Browsers also do when
    // they throw the database away, sometimes the next one too.
    const inDatabase = async (mode, use, patience = 10000) => {
        for (const pause of [100, 1000]) {
            try {
                return await attempt(mode, use, patience);
            } catch (failure) {
                if (failure?.name === "QuotaExceededError") await Module.makeRoom();
                await new Promise((done) => setTimeout(done, pause));
                if (pause === 1000) renewKeeper("indexedDB");
                database = connect();
            }
        }
        return attempt(mode, use, patience);
    };

    // Private windows may have no database, and each browser refuses it in its own way. One that fails only today looks the
    // same, but nobody must go on from less by mistake. So it is remembered elsewhere how often files were written.
    const rememberedWrites = () => {
        try {
            return "hasSaves" in localStorage ? Number(localStorage.hasSaves) || 1 : 0; // older versions didn't count
        } catch {
            return 0; // it's forbidden to keep anything
        }
    };
    const remember = (writes) => {
        try {
            localStorage.hasSaves = writes;
        } catch {
            // the saves themselves are safe
        }
    };

    const playerFiles = (folder = playerFolder) => FS.readdir(folder).filter((name) => !/^\.\.?$/.test(name)).flatMap((name) => {
        const path = folder + "/" + name;
        return FS.isDir(FS.stat(path).mode) ? playerFiles(path) : [path];
    });
    const filesNow = () => new Map(playerFiles().map((path) => [path, FS.readFile(path)]));
    const writeDatabase = () => inDatabase("readwrite", (store) => {
        store.clear();
        filesNow().forEach((bytes, path) => store.put(bytes, path));
    });

    // When the phone's storage is damaged, the database is an older one, empty, or never opens again. So copies lie
    // elsewhere, and what was written last counts. They take turns: a browser that is killed while it replaces one loses it.
    const counter = playerFolder + "/Writes";
    const writesOf = (files) => Number(new TextDecoder().decode(files.get(counter))) || 0;
    const turns = ["first", "second"]; // the older one comes first
    const readCopy = async (name) => {
        try {
            const copy = await (await caches.open("saves")).match(name);
            const bytes = new Uint8Array(await copy.arrayBuffer()), files = new Map();
            let at = bytes.indexOf(10) + 1; // behind the first line
            for (const [path, size] of JSON.parse(new TextDecoder().decode(bytes.subarray(0, at))))
                files.set(path, bytes.slice(at, at += size));
            if (at === bytes.length) return files;
        } catch {
            // there is none
        }
        return new Map();
    };
    const writeCopy = async () => {
        const files = [...filesNow()], sizes = files.map(([path, bytes]) => [path, bytes.length]);
        const copy = new Blob([JSON.stringify(sizes) + "\n", ...files.map(([, bytes]) => bytes)]);
        await (await keeper("caches").open("saves")).put(turns[0], new Response(copy));
        turns.reverse();
    };

    // Whoever asks while it writes waits for the next time.
    const oneByOne = (write) => {
        let last = Promise.resolve(), next = null;
        return () => next ??= last.then(() => {
            next = null;
            const written = write();
            last = written.catch(() => {});
            return written;
        });
    };
    const places = [writeDatabase, () => writeCopy().catch(() => {
        renewKeeper("caches");
        return writeCopy();
    })].map(oneByOne);

    // Answers whether all that was written before the call is safe. One place is enough: the other may never answer.
    let writes;
    Module.keepFiles = async () => {
        const now = ++writes;
        FS.writeFile(counter, String(now));
        try {
            await Promise.any(places.map((keep) => keep()));
            remember(now);
            return true;
        } catch ({errors}) {
            console.error("The player's files can't be kept: " + errors.join(", "));
            return false;
        }
    };

    const load = async () => {
        const found = await Promise.all(turns.map(readCopy));
        if (writesOf(found[0]) > writesOf(found[1])) found.reverse(), turns.reverse();
        const copy = found[1], remembered = rememberedWrites(), isWhole = copy.size > 0 && writesOf(copy) >= remembered;
        let newest = copy;
        try {
            const read = (store) => [store.getAllKeys(), store.getAll()];
            const [paths, contents] = await inDatabase("readonly", read, isWhole ? 2000 : 10000);
            const files = new Map(paths.result.map((path, i) => [path, contents.result[i]]));
            if (writesOf(files) >= writesOf(copy)) newest = files;
        } catch (failure) {
            console.warn("The database can't be read: " + failure);
            if (!isWhole && remembered) await Module.playsWithoutSaves();
            if (!isWhole && !remembered) {
                Module.keepFiles = () => Promise.resolve(true); // as well as can be, and the player knows
                await Module.playsUnkept();
            }
        }
        writes = Math.max(writesOf(newest), remembered);
        newest.forEach((bytes, path) => {
            FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
            FS.writeFile(path, bytes);
        });
    };

    Module.preRun = [Module.preRun ?? []].flat().concat(() => {
        addRunDependency("player's files");
        // Emscripten's own remembers each file that another one has replaced, a megabyte in a few minutes, and finds it
        // again when that one is deleted.
        const {rename} = FS;
        FS.rename = (from, to) => {
            const replaced = FS.analyzePath(to).object;
            rename(from, to);
            if (replaced && from !== to) FS.hashRemoveNode(replaced);
        };
        FS.mkdirTree(playerFolder);
        load().then(() => removeRunDependency("player's files")).catch(Module.fail); // the last one begins the game
    });
}
