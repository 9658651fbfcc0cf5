// The browser's own gestures stay out of the game; page.html switches the others off.
for (const gesture of ["contextmenu", "gesturestart", "dblclick"])
    addEventListener(gesture, (event) => event.preventDefault(), {passive: false});

// A busy page hears of some touches too late to cancel them, and is scolded when it tries.
for (const touch of ["touchstart", "touchmove", "touchend", "touchcancel"])
    addEventListener(touch, (event) => { if (!event.cancelable) event.preventDefault = () => {}; }, true);

// Browsers allow sound once a finger was lifted, and again after a call.
for (const touch of ["touchend", "mouseup", "keyup"])
    addEventListener(touch, () => {
        const sound = Module.SDL2?.audioContext;
        if (sound && sound.state !== "running") sound.resume();
    }, true);

// A phone on its side shows only that it wants to be turned, and the game waits as if the page were hidden. Half of a split
// screen is as flat.
const turn = document.getElementById("turn");
turn.lastChild.textContent = inWords("The game needs the whole screen, held upright", "请竖起手机，并让游戏占满屏幕");
let isLeft = false;
const isUnseen = () => isLeft || document.hidden || getComputedStyle(turn).display !== "none";
let wasUnseen = isUnseen();
addEventListener("resize", () => {
    if (wasUnseen !== (wasUnseen = isUnseen())) document.dispatchEvent(new Event("visibilitychange"));
});

// A swipe from the edge is the phone's way back, and in a battle it happens unawares. So after a touch the first one only
// lets the battle wait and says that the next one leaves. iPhones know no such way from the home screen.
let isNextBackLast = false;
const tellIfNextBackIsLast = (isLast) => {
    isNextBackLast = isLast;
    showNotice();
};
addEventListener("touchend", () => {
    if (history.state || navigator.standalone) return;
    history.pushState(true, "");
    tellIfNextBackIsLast(false);
}, true);
addEventListener("popstate", () => {
    tellIfNextBackIsLast(!history.state);
    for (isLeft of [true, false]) document.dispatchEvent(new Event("visibilitychange"));
});

// A hidden game leaves the loudspeaker to others.
document.addEventListener("visibilitychange", () => {
    const sound = Module.SDL2?.audioContext;
    if (isUnseen()) sound?.suspend();
    else sound?.resume();
});

// The screen stays on while one only watches. It has to be asked for again each time the page is shown.
const stayAwake = () => { if (!document.hidden) navigator.wakeLock?.request("screen").catch(() => {}); };
document.addEventListener("visibilitychange", stayAwake);
stayAwake();

// Some phones never give the graphics card back, and a game on the home screen has no button to load it anew.
let isCardLost = false, patienceWithCard;
const awaitCard = () => {
    clearTimeout(patienceWithCard);
    if (isCardLost && !document.hidden) patienceWithCard = setTimeout(() => location.reload(), 10000);
};
for (const change of ["webglcontextlost", "webglcontextrestored"])
    canvas.addEventListener(change, () => {
        isCardLost = change === "webglcontextlost";
        awaitCard();
    });
document.addEventListener("visibilitychange", awaitCard);

// A phone short of memory may end what draws for the browser. After the second time, browsers let no page draw for minutes.
const hasCard = () => Boolean(document.createElement("canvas").getContext("webgl2"));
const beginOnceThereIsACard = () => {
    tell("This browser doesn't let the game draw. If your phone was short of memory, please wait: the game begins by itself in "
        + "a few minutes. If it doesn't, the browser has no WebGL 2 and needs an update.",
        "这个浏览器暂时不允许游戏显示画面。如果手机刚才内存不足，请稍等几分钟，游戏会自动开始。如果一直没有开始，说明浏览器不支持 WebGL 2，请更新浏览器。");
    setInterval(() => { if (!document.hidden && hasCard()) location.reload(); }, 5000);
};

navigator.storage?.persist?.().catch(() => {}); // the saves aren't thrown away when the phone is full
