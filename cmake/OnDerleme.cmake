# Precompiled headers, in such a way that the compiler cache serves a clean copy in another folder too. A compiled
# header holds the path of its folder, where the compiler looks for its source: each folder makes its own. What is built
# with it goes by a text beside it instead, which says what the header is made of, and names it without a path that the
# cache can't shorten.
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    list(APPEND CMAKE_CXX_COMPILE_OPTIONS_CREATE_PCH -ffile-compilation-dir=${CMAKE_BINARY_DIR})
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH "-include-pch;<PCH_FILE>")
endif()

function(on_derle hedef)
    target_precompile_headers(${hedef} PRIVATE ${ARGN})
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${hedef}.dir/cmake_pch.hxx.pch.sum
        "${ARGN} ${CMAKE_CXX_COMPILER_VERSION} ${Qt6_VERSION} ${Boost_VERSION} ${CMAKE_BUILD_TYPE} ${ZELMORA_SANITIZE}")
endfunction()
