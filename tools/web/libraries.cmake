# What tools/web/build.sh has compiled beforehand.
add_library(web_libraries INTERFACE)
target_include_directories(web_libraries SYSTEM INTERFACE ${BUILT_LIBRARIES}/include/c++/v1 ${BUILT_LIBRARIES}/include
  ${BUILT_LIBRARIES}/include/SDL2)
foreach(name SDL2_image SDL2_mixer SDL2 harfbuzz freetype pugixml zstd z mbedcrypto cxx cxxabi)
  target_link_libraries(web_libraries INTERFACE ${BUILT_LIBRARIES}/lib${name}.a)
endforeach()
set(LIBRARIES web_libraries)
