// What this compiler makes of setjmp and longjmp; the emscripten here only knows how older ones did it.
#include <stdint.h>

struct Thrown {
    void* Buffer;
    int Value;
};
struct Buffer {
    void* Call;
    uint32_t Label;
    struct Thrown Thrown;
};

void __wasm_setjmp(void* buffer, uint32_t label, void* call) {
    struct Buffer* to = buffer;
    to->Call = call;
    to->Label = label;
}

uint32_t __wasm_setjmp_test(void* buffer, void* call) {
    const struct Buffer* from = buffer;
    return from->Call == call ? from->Label : 0;
}

void __wasm_longjmp(void* buffer, int value) {
    struct Buffer* from = buffer;
    from->Thrown.Buffer = buffer;
    from->Thrown.Value = value ? value : 1;
    __builtin_wasm_throw(1, &from->Thrown);
}
