# Layouts lie as text files beside the classes that use them. They are compiled into their library and found by name.
function(add_layouts target folder)
  file(GLOB_RECURSE layouts CONFIGURE_DEPENDS ${folder}/*.srd)
  if(NOT layouts)
    return()
  endif()
  set(assembly "")
  set(declared "")
  set(enlisted "")
  set(n 0)
  foreach(file ${layouts})
    get_filename_component(name ${file} NAME_WE)
    math(EXPR next "${n} + 1")
    string(APPEND assembly ".hidden layout_${n}\n.global layout_${n}\nlayout_${n}: .incbin \"${file}\"\n")
    string(APPEND declared "HIDDEN const char layout_${n}[];\n")
    string(APPEND enlisted "    Layout::enlist(\"${name}\", layout_${n}, size_t(layout_${next} - layout_${n}));\n")
    set(n ${next})
  endforeach()
  set(source ${CMAKE_CURRENT_BINARY_DIR}/${target}_layouts.cpp)
  file(CONFIGURE OUTPUT ${source} CONTENT
"#include \"datawindow/layout.h\"
#define HIDDEN extern \"C\" __attribute__((visibility(\"hidden\")))
asm(R\"(
.section .rodata
${assembly}.hidden layout_${n}
.global layout_${n}
layout_${n}: .byte 0
.previous
)\");
${declared}HIDDEN const char layout_${n}[];
static const bool enlisted = [] {
${enlisted}    return true;
}();
")
  set_source_files_properties(${source} PROPERTIES OBJECT_DEPENDS "${layouts}")
  # Apart, and without ccache: it doesn't look into the layouts, and would go on giving the old ones.
  add_library(${target}_layouts OBJECT ${source})
  set_target_properties(${target}_layouts PROPERTIES CXX_COMPILER_LAUNCHER "")
  target_link_libraries(${target}_layouts PRIVATE platform)
  target_sources(${target} PRIVATE $<TARGET_OBJECTS:${target}_layouts>)
endfunction()

# A library of the shop. Its windows open those of others and its services call theirs, both ways: the program resolves
# the names when it loads them all.
function(shop_library name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
  add_library(${name} SHARED ${sources} ${CMAKE_SOURCE_DIR}/cmake/empty.cpp)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE platform)
  set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")
  target_compile_definitions(${name} PRIVATE QT_WIDGETS_LIB)   # as when the header was compiled
  target_precompile_headers(${name} REUSE_FROM platform)
  add_layouts(${name} ${CMAKE_SOURCE_DIR}/src/${name})
endfunction()

# Libraries that are reached only by name would be dropped without --no-as-needed.
function(link_whole_shop target)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${target} PRIVATE platform -Wl,--no-as-needed ${shop_libraries})
endfunction()
