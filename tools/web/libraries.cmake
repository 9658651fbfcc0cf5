# What tools/web/build.sh has compiled beforehand, and stand-ins for what browsers do themselves.
add_library(web_libraries INTERFACE)
target_include_directories(web_libraries SYSTEM INTERFACE tools/web/include ${LIBRARIES}/include/c++/v1
  ${LIBRARIES}/include ${LIBRARIES}/include/SDL2)
foreach(name SDL2_image SDL2_mixer SDL2 harfbuzz freetype pugixml zstd z tomcrypt cxx cxxabi)
  target_link_libraries(web_libraries INTERFACE ${LIBRARIES}/lib${name}.a)
endforeach()
