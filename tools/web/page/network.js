// Phones lose the network again and again. What is fetched is tried until it comes, and whoever waits for it is told so.
const network = document.getElementById("network"); // one line, under the page's bar and later over the game
const patiently = async (attempt, isInVain = () => false) => {
    for (let wait = 1; ;) {
        try {
            return await attempt();
        } catch (failure) {
            // What came and is no program is none the next time.
            if (failure instanceof WebAssembly.CompileError || isInVain(failure)) throw failure;
        }
        const isBack = await new Promise((again) => {
            setTimeout(again, wait * 1000);
            addEventListener("online", () => again(true), {once: true});
        });
        wait = isBack ? 1 : Math.min(wait * 2, isWaiting() ? 10 : 60);
    }
};

const tryAtOnce = () => dispatchEvent(new Event("online"));
let hasWaited = false;
let quiet = 0; // seconds without a byte; counted, since a busy page hears late of those that came
const tryAgain = document.createElement("button");
tryAgain.textContent = inWords("Try again", "重试");
tryAgain.onclick = () => {
    quiet = 0;
    network.replaceChildren();
    tryAtOnce();
};
const showNotice = () => {
    if (isNextBackLast) network.textContent = inWords("Go back once more to leave", "再返回一次就会离开游戏");
    else if (quiet < 10) network.replaceChildren();
    else if (isReplaced)
        network.textContent = inWords("The game has changed. Please open it again.", "游戏已更新，请重新打开页面。");
    else if (quiet < 20 || !navigator.onLine || !status.isConnected)
        network.textContent = inWords("Waiting for the network…", "正在等待网络……");
    else if (!tryAgain.isConnected)
        network.replaceChildren(inWords("The game can't be reached.", "无法连接到游戏。"), tryAgain);
};
const watch = () => {
    const waits = isWaiting();
    // After a long tunnel the next attempt may be a minute away, and not every phone tells that the network is back.
    if (waits && !hasWaited) tryAtOnce();
    hasWaited = waits;
    quiet = waits ? quiet + 1 : 0;
    showNotice();
};
addEventListener("DOMContentLoaded", () => setInterval(watch, 1000)); // a script further down knows who waits
