// The game on a page, as someone plays it who sees and touches it.
import { setTimeout as sleep } from "node:timers/promises";

export class Game {
    constructor(page) {
        this.page = page;
    }

    // What a function of src/engine/app/PageElements.web.cpp says; nothing before the game has begun.
    async #ask(name, types, ...values) {
        const call = `Module.ccall("${name}", "string", ${JSON.stringify(types)}, ${JSON.stringify(values)})`;
        return this.page.run(`self.Module?.calledRun ? ${call} : ""`);
    }
    text = (path) => this.#ask("TextOfElement", ["string"], path);
    place = async (path) => JSON.parse((await this.#ask("PlaceOfElement", ["string"], path)) || "null");
    ground = async (x, y) => JSON.parse((await this.#ask("PlaceOfGround", ["number", "number"], x, y)) || "null");

    isHeard = () => this.page.run(`{
        const { audioContext, audio } = Module.SDL2, wave = new Float32Array(2048);
        self.meter ??= audio.scriptProcessorNode.connect(new AnalyserNode(audioContext));
        meter.getFloatTimeDomainData(wave);
        audioContext.state === "running" && wave.some((sample) => Math.abs(sample) > 0.001);
    }`);

    // A page that is just being loaded anew doesn't answer.
    async #unlessItLeaves(question) {
        try {
            return await question();
        } catch (failure) {
            if (!failure.message.includes("target navigated")) throw failure;
        }
    }

    // Computers that draw without a graphics card take their time.
    async until(what, isSo, seconds = 120) {
        for (const end = Date.now() + seconds * 1000; ;) {
            const answer = await this.#unlessItLeaves(isSo);
            if (answer) return answer;
            if (Date.now() > end) throw new Error(`${what}: not within ${seconds} s`);
            await sleep(50);
        }
    }
    see = (path) => this.until(path, () => this.place(path));
    // What the page itself says.
    read = (words) =>
        this.until(words, async () => (await this.page.run("document.body?.innerText ?? ''")).includes(words));

    // Dialogs that are still opening take no touches yet, so this tries until the element is gone or `then` is there.
    async tap(path, then = undefined) {
        await this.see(path);
        await this.until(`what follows ${path}`, async () => {
            const place = await this.place(path);
            if (then ? await this.place(then) : !place) return true;
            if (place) await this.hold(place, 0.1);
            await sleep(300);
            return false;
        });
    }
    async hold(place, seconds) {
        await this.page.touch(place);
        await sleep(seconds * 1000);
        await this.page.touch();
    }
}
