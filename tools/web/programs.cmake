file(WRITE ${CMAKE_BINARY_DIR}/functions.json [=[["$autoResumeAudioContext","$dynCall"]]=]) # for the sound library
# What works in every frame is compiled to be fast, all else to be small.
get_target_property(units game SOURCES)
list(FILTER units EXCLUDE REGEX "types/src/(battle/(ai|buffs|combat|effects|map|movement|render|world)|engine/(audio|core|draw|ecs|scene|ui))")
list(FILTER units INCLUDE REGEX "types/src/")
set_property(SOURCE ${units} APPEND PROPERTY COMPILE_OPTIONS -Oz)
add_program(dusktide src/main.web.cpp)
set_target_properties(dusktide PROPERTIES SUFFIX .js
  LINK_DEPENDS "${CMAKE_SOURCE_DIR}/tools/web/fetch.js;${CMAKE_SOURCE_DIR}/tools/web/screen.js")
target_link_options(game INTERFACE -O2 -sMIN_WEBGL_VERSION=2 -sMAX_WEBGL_VERSION=2 -sALLOW_MEMORY_GROWTH
  -sMAXIMUM_MEMORY=1GB "SHELL:--js-library ${CMAKE_SOURCE_DIR}/tools/web/fetch.js"
  "SHELL:--js-library ${CMAKE_SOURCE_DIR}/tools/web/screen.js"
  -sDEFAULT_LIBRARY_FUNCS_TO_INCLUDE=@${CMAKE_BINARY_DIR}/functions.json)
target_link_options(dusktide PRIVATE -sINITIAL_MEMORY=64MB -sFORCE_FILESYSTEM -sENVIRONMENT=web
  -sDECLARE_ASM_MODULE_EXPORTS=0 -sEXPORTED_RUNTIME_METHODS=ccall,FS,addRunDependency,removeRunDependency -sEXPORTED_FUNCTIONS=_main,_malloc,_free)

# The battle's own speed, for node.
add_program(bench tools/bench/Main.cpp tools/bench/Battle.cpp)
target_include_directories(bench PRIVATE tools)
set_target_properties(bench PROPERTIES SUFFIX .js EXCLUDE_FROM_ALL ON)
target_link_options(bench PRIVATE -sENVIRONMENT=node -sEXIT_RUNTIME
  --pre-js ${CMAKE_SOURCE_DIR}/tools/web/node.js)
