Module.preRun = [() => {
    FS.mkdir("/content");
    FS.mount(NODEFS, {root: "content"}, "/content");
}];
