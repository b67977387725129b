# The compiler on Linux, where the usual one does not know all of the language that the program is written in. macOS
# brings its own.
if(CMAKE_HOST_SYSTEM_NAME STREQUAL "Linux")
    set(CMAKE_CXX_COMPILER clang++-19)
    set(CMAKE_CXX_COMPILER_LAUNCHER ccache)
    set(CMAKE_EXE_LINKER_FLAGS_INIT -fuse-ld=mold)
    set(CMAKE_SHARED_LINKER_FLAGS_INIT -fuse-ld=mold)
endif()
