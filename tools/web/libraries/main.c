// This compiler names main after its parameters; the emscripten here doesn't know that yet.
int __main_argc_argv(int count, char** arguments);
int Begin(int count, char** arguments) __asm__("main");
int Begin(int count, char** arguments) { return __main_argc_argv(count, arguments); }
