# corvane_folder(FOLDER [USES target ...] [INSIDE target ...])
#
# One folder below src/ with its files, but not those of the folders in it: the target corvane_FOLDER, with
# "_" for "/". Its headers can be included by those only that name the target under USES, so that no folder
# can reach up: each target has a view of its own into the tree. INSIDE is for libraries that no header shows.
function(corvane_folder folder)
  cmake_parse_arguments(FOLDER "" "" "USES;INSIDE" ${ARGN})
  string(REPLACE / _ name ${folder})
  set(target corvane_${name})
  file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  file(GLOB headers CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} ${folder}/*.h)

  set(view ${CMAKE_BINARY_DIR}/include/${name})
  file(REMOVE_RECURSE ${view})
  file(MAKE_DIRECTORY ${view}/${folder})
  foreach(header ${headers})
    file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR}/${header} ${view}/${header} SYMBOLIC)
  endforeach()

  add_library(${target} STATIC ${sources})
  target_include_directories(${target} PUBLIC ${view})
  target_compile_options(${target} PRIVATE ${CORVANE_SANITIZER_FLAGS})
  target_link_libraries(${target} PUBLIC ${FOLDER_USES} PRIVATE ${FOLDER_INSIDE})
endfunction()
