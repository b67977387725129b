# Precompiled headers, in such a way that the compiler cache serves a clean copy in another folder too. A compiled
# header holds the path of its folder, so the cache goes by a text beside it instead, which says what the header is made of.
# And the compiler is told of it without a path that the cache can't shorten.
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH "-include-pch;<PCH_FILE>")
endif()

function(on_derle hedef)
    target_precompile_headers(${hedef} PRIVATE ${ARGN})
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${hedef}.dir/cmake_pch.hxx.pch.sum
        "${ARGN} ${CMAKE_CXX_COMPILER_VERSION} ${Qt6_VERSION} ${Boost_VERSION} ${CMAKE_BUILD_TYPE} ${ZELMORA_SANITIZE}")
endfunction()
