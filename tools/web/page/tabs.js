// Two tabs would write over each other's saves, so the second one waits until it is alone.
const playsInAnotherTab = () => tell("The game is open in another tab. It begins here when that one is closed.",
    "游戏已经在另一个标签页中打开。关闭那一页后，这里就会开始。");

// The other tab may have played a newer version, whose saves this one would spoil.
const isOutdated = async () => {
    const played = await keptNames("./");
    return Boolean(played) && played.version !== names.version;
};

// Safari's way back leads to the game as it was left, with the progress of then, and others may have played meanwhile.
addEventListener("pageshow", ({persisted}) => {
    if (!persisted) return;
    Module.keepFiles = () => new Promise(() => {}); // until it is gone
    location.reload();
});

const isOnlyTab = new Promise((begin) => {
    const notice = setTimeout(playsInAnotherTab, 1000); // a page that is loaded anew goes within less
    const go = () => {
        clearTimeout(notice);
        tell("");
        begin();
    };
    if (navigator.locks) {
        const play = () => {
            go();
            // Until the tab is closed or left. A page that waits for the way back must lock nobody out.
            return new Promise((leave) => addEventListener("pagehide", leave));
        };
        const wait = async () => await isOutdated() ? location.reload() : play();
        navigator.locks.request("dusktide", {ifAvailable: true},
            (isFree) => isFree ? play() : void navigator.locks.request("dusktide", wait))
            .catch(go); // a browser that forbids this gives out no saves either, and files.js says so
        return;
    }
    // Without https: whoever plays answers. Phones put other tabs to sleep; one that wakes up to another game waits for it.
    const tabs = new BroadcastChannel("dusktide");
    let plays = false, answered;
    tabs.onmessage = ({data}) => {
        if (data === "Does anybody play?" && plays) tabs.postMessage("I do");
        if (data === "I do" || data === "I begin") answered = true;
        if (data === "I begin" && plays) location.reload();
    };
    const ask = () => {
        answered = false;
        tabs.postMessage("Does anybody play?");
        setTimeout(() => {
            if (answered) return ask();
            plays = true;
            tabs.postMessage("I begin");
            go();
        }, 300);
    };
    ask();
});
