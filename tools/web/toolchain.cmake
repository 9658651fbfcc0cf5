# Compiles for the browser: a current clang against the C library of emscripten, which links and adds the JavaScript.
set(CMAKE_SYSTEM_NAME Generic)
set(CMAKE_SYSTEM_PROCESSOR wasm32)
set(WEB ON)
set(LLVM /usr/lib/llvm-19/bin)
set(EMSCRIPTEN_FILES /usr/share/emscripten)

set(CMAKE_C_COMPILER ${LLVM}/clang)
set(CMAKE_CXX_COMPILER ${LLVM}/clang++)
set(CMAKE_AR ${LLVM}/llvm-ar CACHE FILEPATH "")
set(CMAKE_RANLIB ${LLVM}/llvm-ranlib CACHE FILEPATH "")
set(CMAKE_C_COMPILER_TARGET wasm32-unknown-emscripten)
set(CMAKE_CXX_COMPILER_TARGET wasm32-unknown-emscripten)
set(CMAKE_TRY_COMPILE_TARGET_TYPE STATIC_LIBRARY)

# Emscripten asks for the tools by the names of its own version: 14 on Debian 12, 19 on Debian 13.
file(GLOB tools ${LLVM}/*)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/llvm)
foreach(tool ${tools})
  get_filename_component(name ${tool} NAME)
  foreach(version "" -14 -19)
    file(CREATE_LINK ${tool} ${CMAKE_BINARY_DIR}/llvm/${name}${version} SYMBOLIC)
  endforeach()
endforeach()

# What every browser of the last years can do. Numbers that don't fit an int must not stop the game, hence the third.
string(JOIN " " flags --sysroot=${EMSCRIPTEN_FILES}/cache/sysroot -isystem ${EMSCRIPTEN_FILES}/system/include/compat
    -D__EMSCRIPTEN_major__=3 -D__EMSCRIPTEN_minor__=1 -D__EMSCRIPTEN_tiny__=6
    -mcpu=mvp -msign-ext -mbulk-memory -mnontrapping-fptoint -mmutable-globals -msimd128
    -fwasm-exceptions -fno-threadsafe-statics -fvisibility=default)
set(CMAKE_C_FLAGS_INIT "${flags}")
set(CMAKE_CXX_FLAGS_INIT "${flags} -nostdinc++")
set(CMAKE_CXX_LINK_EXECUTABLE "${CMAKE_COMMAND} -E env NODE_PATH=/usr/share/nodejs EM_LLVM_ROOT=${CMAKE_BINARY_DIR}/llvm \
python3 ${EMSCRIPTEN_FILES}/emcc.py -Wno-version-check -nostdlib++ -fwasm-exceptions -Wl,-u,main <LINK_FLAGS> <OBJECTS> -o <TARGET> <LINK_LIBRARIES>")
