// Safari deletes all that a page keeps when it wasn't opened for seven days, unless it stands on the home screen. What is
// played there begins anew, so this is told before there is anything to lose.
const forgets = navigator.vendor.startsWith("Apple") && !navigator.standalone
    && !matchMedia("(display-mode: standalone)").matches;

const knowsSafari = isOnlyTab.then(async () => {
    try {
        if (!forgets || localStorage.knowsSafari) return;
    } catch {
        return; // it keeps nothing at all, and files.js says so
    }
    tell("Safari deletes your progress when you don't play for seven days. To keep it, put the game on the home screen "
        + "(Share, Add to Home Screen) and begin there.",
        "如果连续七天不玩，Safari就会删除您的进度。想保留进度，请先把游戏添加到主屏幕（共享，添加到主屏幕），再从那里开始。");
    await isRead("Play here", "就在这里玩");
    localStorage.knowsSafari = true;
}).catch(() => {}); // there is no room for that, so it's told again
