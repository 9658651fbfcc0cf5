// Stands before the program in one file. The player's files live in the browser's database, and in memory while the game
// runs. What changed is written in one transaction, so that the database never holds half of a save.
{
    const playerFolder = "/player";
    const kept = new Map(); // path → bytes, as the database has them

    const connect = () => new Promise((done, fail) => {
        const request = indexedDB.open("dusktide");
        request.onupgradeneeded = () => request.result.createObjectStore("files");
        request.onsuccess = () => done(request.result);
        request.onerror = () => fail(request.error);
    });
    let database = connect();
    const transact = async (mode, use) => {
        const transaction = (await database).transaction("files", mode, {durability: "strict"});
        const over = new Promise((done, fail) => {
            transaction.oncomplete = done;
            // On a full phone Safari doesn't say why.
            transaction.onabort = () => fail(transaction.error ?? new DOMException("full", "QuotaExceededError"));
        });
        const result = use(transaction.objectStore("files"));
        await over;
        return result;
    };
    // Some never answer, and all later saves would wait for that. Writing once more does no harm.
    const attempt = (mode, use) => Promise.race([transact(mode, use), new Promise((_, fail) => {
        setTimeout(() => fail(new Error("no answer")), 10000);
    })]);
    // Phones cut the connection of a page that was put aside, even in the middle of a transaction. Browsers also do when
    // they throw the database away, sometimes the next one too: nobody knows then what it still has.
    const inDatabase = async (mode, use) => {
        for (const pause of [100, 1000]) {
            try {
                return await attempt(mode, use);
            } catch (failure) {
                await Module.makeRoom(failure);
                await new Promise((done) => setTimeout(done, pause));
                kept.clear();
                database = connect();
            }
        }
        return attempt(mode, use);
    };

    // Private windows may have no database, and each browser refuses it in its own way. A database that fails only today
    // looks the same, but whoever has saves there must not begin anew by mistake.
    const hasSaves = () => {
        try {
            return "hasSaves" in localStorage;
        } catch {
            return false; // it's forbidden to keep anything
        }
    };
    const rememberSaves = () => {
        try {
            localStorage.hasSaves = true;
        } catch {
            // the saves themselves are safe
        }
    };

    const playerFiles = (folder = playerFolder) => FS.readdir(folder).filter((name) => !/^\.\.?$/.test(name)).flatMap((name) => {
        const path = folder + "/" + name;
        return FS.isDir(FS.stat(path).mode) ? playerFiles(path) : [path];
    });
    const filesNow = () => new Map(playerFiles().map((path) => [path, FS.readFile(path)]));
    const writeChanges = (store) => {
        if (!kept.size) store.clear();
        const now = filesNow();
        for (const [path, bytes] of now) {
            const old = kept.get(path);
            if (!old || old.length !== bytes.length || old.some((byte, i) => byte !== bytes[i])) store.put(bytes, path);
        }
        for (const path of kept.keys())
            if (!now.has(path)) store.delete(path);
        return now;
    };

    // When the phone's storage is damaged, the database is an older one, empty, or never opens again. So a copy lies
    // elsewhere, and what was written last counts.
    const counter = playerFolder + "/Writes";
    const writesOf = (files) => Number(new TextDecoder().decode(files.get(counter)));
    const copies = (async () => self.caches?.open("saves"))().catch(() => null);
    const readCopy = async () => {
        try {
            const files = await (await (await copies).match("copy")).json();
            return new Map(files.map(([path, bytes]) => [path, Uint8Array.from(bytes)]));
        } catch {
            return new Map(); // there is none
        }
    };
    const writeCopy = async () => {
        const files = JSON.stringify([...filesNow()].map(([path, bytes]) => [path, [...bytes]]));
        try {
            await (await copies).put("copy", new Response(files));
            return true;
        } catch {
            return false;
        }
    };

    // Answers whether all that was written before the call is safe.
    let last = Promise.resolve(), next = null, writes;
    Module.keepFiles = () => next = next || last.then(() => {
        next = null;
        FS.writeFile(counter, String(++writes));
        const isCopied = writeCopy();
        return last = inDatabase("readwrite", writeChanges).then((now) => {
            kept.clear();
            now.forEach((bytes, path) => kept.set(path, bytes));
            rememberSaves();
            return true;
        }).catch((failure) => {
            console.error("The database can't keep the player's files: " + failure);
            return isCopied;
        });
    });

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
        const copy = readCopy();
        inDatabase("readonly", (store) => [store.getAllKeys(), store.getAll()]).then(([paths, contents]) => {
            paths.result.forEach((path, i) => kept.set(path, contents.result[i]));
        }).catch(async (failure) => {
            if ((await copy).size) return;
            if (hasSaves()) throw new Error("The browser doesn't give out the game's saves: " + failure);
            Module.keepFiles = () => Promise.resolve(true); // as well as can be, and the player knows
            return Module.playsUnkept();
        }).then(() => copy).then((copied) => {
            const newest = writesOf(copied) > writesOf(kept) ? copied : kept;
            writes = writesOf(newest);
            newest.forEach((bytes, path) => {
                FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
                FS.writeFile(path, bytes);
            });
            removeRunDependency("player's files"); // the last one begins the game
        }).catch(Module.fail);
    });
}
