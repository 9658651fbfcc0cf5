// Phones open their keyboard only for fields of the page, and only while a finger is lifted. So an unseen one lies over
// the game's field that was touched, and what is written in it is written there.
const keyboard = document.getElementById("keyboard");
let pressed = null;

addEventListener("touchstart", ({touches}) => { pressed = touches.length === 1 ? touches[0] : null; }, true);
addEventListener("touchend", ({changedTouches: [finger]}) => {
    if (!pressed || !Module.calledRun) return;
    const isTap = Math.hypot(finger.clientX - pressed.clientX, finger.clientY - pressed.clientY) < 10;
    const page = canvas.getBoundingClientRect(), movedUp = document.body.getBoundingClientRect().top;
    keyboard.blur(); // it may have been closed by hand
    const found = isTap && Module.ccall("ChooseField", "string", ["number", "number"],
        [(finger.clientX - page.left) / page.width, (finger.clientY - page.top) / page.height]);
    if (!found) return;
    const {left, top, width, height, text} = JSON.parse(found);
    Object.assign(keyboard.style, {left: page.left + left * page.width + "px",
        top: page.top - movedUp + top * page.height + "px",
        width: width * page.width + "px", height: height * page.height + "px"});
    keyboard.value = text;
    keyboard.focus();
}, true);

const write = (event) => {
    const typed = keyboard.value.replace(/(\p{Script=Latin})’/gu, "$1'"); // some phones bend it, and Chinese fonts make it wide
    const text = Module.ccall("WriteField", "string", ["string"], [typed]);
    if (!event.isComposing && text !== typed) keyboard.value = text; // too long, or not allowed
};
keyboard.addEventListener("input", write);
keyboard.addEventListener("compositionend", write);
keyboard.addEventListener("blur", () => Module._LeaveField(false));

// The page moves up when the phone's keyboard would cover the field.
const uncover = () => {
    const {offsetTop, height} = visualViewport, isOpen = document.activeElement === keyboard;
    const covered = isOpen ? keyboard.offsetTop + keyboard.offsetHeight * 1.3 - offsetTop - height : 0;
    document.body.style.transform = covered > 0 ? `translateY(${-covered}px)` : "";
};
for (const change of ["resize", "scroll"]) visualViewport.addEventListener(change, uncover);
for (const change of ["focus", "blur"])
    keyboard.addEventListener(change, () => setTimeout(uncover)); // the game still places the touch that did it

for (const key of ["keydown", "keypress", "keyup"])
    keyboard.addEventListener(key, (event) => {
        event.stopPropagation(); // or the game would hear it twice
        if (key !== "keydown" || event.key !== "Enter" || event.isComposing) return;
        Module._LeaveField(true);
        keyboard.blur();
    });
