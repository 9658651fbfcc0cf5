// A headless browser that believes it is a phone, led through its debugging protocol.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { writeFile } from "node:fs/promises";

export const Phone = { width: 390, height: 844 };

export class Browser {
    #process;
    #calls = new Map();
    #pages = new Map();
    #lastCall = 0;

    // What it keeps lies in `folder`, so that the next one finds it there.
    constructor(folder) {
        const root = process.getuid() === 0 ? ["--no-sandbox"] : []; // whom it refuses otherwise
        const options = [...root, "--headless=new", "--no-first-run", "--use-angle=swiftshader",
            "--enable-unsafe-swiftshader", "--remote-debugging-pipe", "--mute-audio", "--disable-background-networking",
            `--user-data-dir=${folder}`, "about:blank"];
        const stdio = ["ignore", "ignore", "ignore", "pipe", "pipe"];
        this.#process = spawn("chromium", options, { stdio, detached: true });
        let text = "";
        this.#process.stdio[4].setEncoding("utf8").on("data", (more) => {
            const messages = (text += more).split("\0");
            text = messages.pop();
            for (const message of messages) this.#take(JSON.parse(message));
        });
        this.#process.stdio[3].on("error", () => {}); // it was killed
    }

    #take({ id, sessionId, method, params, result, error }) {
        if (!id) return this.#pages.get(sessionId)?.take(method, params);
        const { done, fail, name } = this.#calls.get(id);
        this.#calls.delete(id);
        error ? fail(new Error(`${name}: ${error.message}`)) : done(result);
    }

    call(name, params = {}, sessionId = undefined) {
        const id = ++this.#lastCall;
        this.#process.stdio[3].write(JSON.stringify({ id, method: name, params, sessionId }) + "\0");
        return new Promise((done, fail) => {
            this.#calls.set(id, { done, fail, name });
            setTimeout(() => fail(new Error(`${name}: no answer`)), 30000).unref(); // a busy machine
        });
    }

    async newPage() {
        const { targetId } = await this.call("Target.createTarget", { url: "about:blank" });
        const { sessionId } = await this.call("Target.attachToTarget", { targetId, flatten: true });
        const page = new Page(this, sessionId);
        this.#pages.set(sessionId, page);
        await page.start();
        return page;
    }

    // From the network, in their own eyes too.
    async cutWorkersOff() {
        const { targetInfos } = await this.call("Target.getTargets");
        for (const { targetId } of targetInfos.filter(({ type }) => type === "service_worker")) {
            const { sessionId } = await this.call("Target.attachToTarget", { targetId, flatten: true });
            await this.call("Network.enable", {}, sessionId);
            await this.call("Network.emulateNetworkConditions",
                { offline: true, latency: 0, downloadThroughput: -1, uploadThroughput: -1 }, sessionId);
        }
    }

    // At once, as a phone does it that needs the memory.
    async kill() {
        const ended = once(this.#process, "exit");
        process.kill(-this.#process.pid, "SIGKILL");
        await ended;
    }
}

class Page {
    errors = []; // of the console
    requests = []; // addresses that went to the network

    constructor(browser, session) {
        this.call = (name, params) => browser.call(name, params, session);
    }

    async start() {
        for (const part of ["Page", "Runtime", "Log", "Network"]) await this.call(part + ".enable");
        await this.hold(Phone.width, Phone.height);
        await this.call("Emulation.setTouchEmulationEnabled", { enabled: true, maxTouchPoints: 5 });
        await this.call("Emulation.setFocusEmulationEnabled", { enabled: true });
    }

    take(event, params) {
        if (event === "Runtime.exceptionThrown")
            this.errors.push(params.exceptionDetails.exception?.description ?? params.exceptionDetails.text);
        if (event === "Runtime.consoleAPICalled" && ["error", "assert"].includes(params.type))
            this.errors.push(params.args.map((argument) => argument.value ?? argument.description).join(" "));
        if (event === "Log.entryAdded" && params.entry.level === "error")
            this.errors.push(`${params.entry.text} ${params.entry.url ?? ""}`);
        if (event === "Network.responseReceived" && !params.response.fromDiskCache && !params.response.fromServiceWorker)
            this.requests.push(params.response.url);
    }

    async open(address) {
        await this.call("Page.navigate", { url: address });
    }

    hold = (width, height) =>
        this.call("Emulation.setDeviceMetricsOverride", { width, height, deviceScaleFactor: 1, mobile: true });

    // Phones hide a page while something else is in front of it.
    async hideBehind(other) {
        await this.call("Emulation.setFocusEmulationEnabled", { enabled: false });
        await other.call("Page.bringToFront");
    }
    async show() {
        await this.call("Page.bringToFront");
        await this.call("Emulation.setFocusEmulationEnabled", { enabled: true });
    }

    close = () => this.call("Page.close");

    async run(script) {
        const { result, exceptionDetails } =
            await this.call("Runtime.evaluate", { expression: script, awaitPromise: true, returnByValue: true });
        if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
        return result.value;
    }

    // Fingers at these places, [x, y] as fractions of the page; none lifts them.
    async touch(...places) {
        const touchPoints = places.map(([x, y], id) => ({ x: x * Phone.width, y: y * Phone.height, id }));
        await this.call("Input.dispatchTouchEvent", { type: places.length ? "touchStart" : "touchEnd", touchPoints });
    }

    // The whole page, or what lies about a place on it.
    async picture([x, y] = [], width = 280, height = 24) {
        const clip = x && { x: x * Phone.width - width / 2, y: y * Phone.height - height / 2, width, height, scale: 1 };
        return Buffer.from((await this.call("Page.captureScreenshot", { clip })).data, "base64");
    }
    shoot = async (file) => writeFile(file, await this.picture());
}
