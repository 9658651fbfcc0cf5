// Runs a program of the game in node, from the project's folder, with all content that is no picture or sound.
delete globalThis.fetch; // or the page's way of loading would be taken
Module.preRun = [() => {
    const disk = require("fs");
    const copy = (from, to) => {
        FS.mkdirTree(to);
        for (const entry of disk.readdirSync(from, {withFileTypes: true})) {
            const source = from + "/" + entry.name, target = to + "/" + entry.name;
            if (entry.isDirectory()) copy(source, target);
            else if (!/\.(page|wav|ogg|mp3|svg)$/.test(entry.name)) FS.writeFile(target, disk.readFileSync(source));
        }
    };
    copy("content", "/content");
    copy("build/content", "/content");
}];
