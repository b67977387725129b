# The compiler on Linux, where the usual one does not know all of the language that the program is written in. macOS
# brings its own.
if(CMAKE_HOST_SYSTEM_NAME STREQUAL "Linux")
    set(CMAKE_CXX_COMPILER clang++-19)
    # The cache takes files with precompiled headers only when it may overlook when those were written. It goes by the
    # dependencies that the compiler writes anyway; a run of the preprocessor would take a quarter of a first build.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 ccache)
    set(CMAKE_CXX_FLAGS_INIT "-Xclang -fno-pch-timestamp")
    set(CMAKE_EXE_LINKER_FLAGS_INIT -fuse-ld=mold)
    set(CMAKE_SHARED_LINKER_FLAGS_INIT -fuse-ld=mold)
endif()
