// In place of emscripten's own. Finer than the game's art a picture only takes memory, and phones have little.
mergeInto(LibraryManager.library, {
    emscripten_get_device_pixel_ratio: function() {
        const canvasUnit = Math.min(innerWidth / 1080, innerHeight / 1920), mostPixels = 1.25;
        return Math.min(devicePixelRatio, mostPixels / canvasUnit);
    },
});
