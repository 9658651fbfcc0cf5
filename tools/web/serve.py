#!/usr/bin/env python3
"""Hands the page out in the local network. usage: tools/web/serve.py PAGE PORT [KILOBYTES_PER_SECOND]

The last one stands for a slow line, which all that is asked for shares. Browsers can brake themselves too, but not what
a service worker fetches."""
import http.server
import os
import socket
import sys
import threading
import time

TYPES = {".html": "text/html; charset=utf-8", ".js": "text/javascript; charset=utf-8", ".wasm": "application/wasm",
         ".json": "application/json", ".webmanifest": "application/manifest+json", ".png": "image/png"}


line = threading.Lock()
speed = int(sys.argv[3]) * 1000 if len(sys.argv) > 3 else None


class Page(http.server.SimpleHTTPRequestHandler):
    protocol_version = "HTTP/1.1"

    def do_GET(self):
        path = self.translate_path(self.path)
        if os.path.isdir(path):
            path = os.path.join(path, "index.html")
        self.packing = None
        for packing, ending in (("br", ".br"), ("gzip", ".gz")):
            if packing in self.headers.get("Accept-Encoding", "") and os.path.exists(path + ending):
                self.packing = packing
                return self.send(path, path + ending)
        return self.send(path, path)

    def send(self, path, file):
        try:
            with open(file, "rb") as source:
                data = source.read()
        except OSError:
            return self.send_error(404)
        self.send_response(200)
        self.send_header("Content-Type", TYPES.get(os.path.splitext(path)[1], "application/octet-stream"))
        self.send_header("Content-Length", str(len(data)))
        # Names change with the bytes, but for those that a browser asks for by a fixed one.
        fixed = "-" not in os.path.basename(path)
        self.send_header("Cache-Control", "no-cache" if fixed else "public, max-age=31536000, immutable")
        if self.packing:
            self.send_header("Content-Encoding", self.packing)
        self.send_header("Access-Control-Allow-Origin", "*")  # in a closed frame the page is a stranger to itself
        self.end_headers()
        if not speed:
            return self.wfile.write(data)
        step = 8192
        for at in range(0, len(data), step):
            with line:
                time.sleep(step / speed)
            self.wfile.write(data[at:at + step])

    def log_message(self, *_):
        pass


def own_address():
    """The one that other devices in the local network see; nothing is sent."""
    with socket.socket(socket.AF_INET, socket.SOCK_DGRAM) as probe:
        try:
            probe.connect(("192.0.2.1", 9))
            return probe.getsockname()[0]
        except OSError:
            return "localhost"


os.chdir(sys.argv[1])
server = http.server.ThreadingHTTPServer(("", int(sys.argv[2])), Page)
print(f"Dusktide is at http://{own_address()}:{server.server_port}/  (Ctrl+C ends it)", flush=True)
try:
    server.serve_forever()
except KeyboardInterrupt:
    pass
