# What the targets of the game have in common: how libraries, programs and tests are found and compiled.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

find_package(GTest REQUIRED)
find_package(SDL2 REQUIRED)
find_package(SDL2_image REQUIRED)
find_package(SDL2_ttf REQUIRED)
find_package(Threads REQUIRED)
find_package(benchmark REQUIRED)
find_program(FLATC flatc REQUIRED)

add_library(settings INTERFACE)
target_include_directories(settings INTERFACE ${CMAKE_SOURCE_DIR}/src)
# No product and sum may be fused into one rounding: devices would compute different battles and draws.
target_compile_options(settings INTERFACE -Wall -Wextra -Wshadow -Wnon-virtual-dtor -Wno-missing-designated-field-initializers -Werror -ffp-contract=off)
target_link_options(settings INTERFACE -fuse-ld=mold)
option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
if(SANITIZE)
  target_compile_options(settings INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all)
  target_link_options(settings INTERFACE -fsanitize=address,undefined)
endif()

# The standard library is compiled once for all; optimised code needs a copy of its own.
function(game_precompiled_header name)
  add_library(${name} OBJECT ${CMAKE_SOURCE_DIR}/cmake/precompiled.cpp)
  target_link_libraries(${name} PRIVATE settings)
  target_compile_options(${name} PRIVATE ${ARGN})
  target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/precompiled.h)
endfunction()
game_precompiled_header(precompiled)
game_precompiled_header(precompiled_fast -O2)

function(game_compile target fast)
  if(fast)
    target_compile_options(${target} PRIVATE -O2)
    target_precompile_headers(${target} REUSE_FROM precompiled_fast)
  else()
    target_precompile_headers(${target} REUSE_FROM precompiled)
  endif()
endfunction()

# Every .cpp below src/<name>. FAST: optimised in every build.
function(game_library name)
  cmake_parse_arguments(arg "FAST" "" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE settings ${arg_LINKS})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC settings ${arg_LINKS})
  game_compile(${name} ${arg_FAST})
endfunction()

# Every .cpp below the folder, once it has any.
function(game_program name)
  cmake_parse_arguments(arg "" "FROM" "LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${arg_FROM}/*.cpp)
  if(sources)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE settings ${arg_LINKS})
    game_compile(${name} FALSE)
    add_dependencies(${name} content)
  endif()
endfunction()

# Tests need neither a screen nor a sound card.
set(test_environment
  GAME_CONTENT=${CMAKE_BINARY_DIR}/content SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
  ASAN_OPTIONS=fast_unwind_on_malloc=0
  LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/cmake/leaks.txt:print_suppressions=0)

# One program of tests for tests/<name>, and one for each folder in it.
function(game_tests name)
  file(GLOB folders LIST_DIRECTORIES true CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*)
  list(FILTER folders EXCLUDE REGEX "\\.[a-z]+$")
  foreach(folder ${CMAKE_SOURCE_DIR}/tests/${name} ${folders})
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    if(sources)
      file(RELATIVE_PATH target ${CMAKE_SOURCE_DIR}/tests ${folder})
      string(REPLACE "/" "_" target ${target}_tests)
      add_executable(${target} ${sources})
      target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
      target_link_libraries(${target} PRIVATE ${name} GTest::gtest_main)
      game_compile(${target} FALSE)
      add_dependencies(${target} content)
      add_test(NAME ${target} COMMAND ${target})
      set_tests_properties(${target} PROPERTIES ENVIRONMENT "${test_environment}")
    endif()
  endforeach()
endfunction()

# Views and builders for every table in <folder>.
function(game_schema folder)
  file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.fbs)
  set(output ${CMAKE_BINARY_DIR}/generated/schema)
  set(headers)
  foreach(schema ${schemas})
    get_filename_component(stem ${schema} NAME_WE)
    list(APPEND headers ${output}/${stem}_generated.h)
  endforeach()
  add_custom_command(OUTPUT ${headers}
    COMMAND ${FLATC} --cpp --scoped-enums --cpp-std c++17 --no-warnings --cpp-static-reflection -o ${output} ${schemas}
    DEPENDS ${schemas} COMMENT "Generating record views")
  add_custom_target(schema_headers DEPENDS ${headers})
  add_library(schema INTERFACE)
  target_include_directories(schema SYSTEM INTERFACE ${CMAKE_BINARY_DIR}/generated)
  add_dependencies(schema schema_headers)
endfunction()

include(cmake/Content.cmake)
