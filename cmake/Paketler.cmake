# Everything that the program is built on. What is missing ends the build with one line that says how to install it.
macro(paket ad debian brew)
    find_package(${ad} QUIET ${ARGN})
    if(NOT ${ad}_FOUND)
        message(FATAL_ERROR "${ad} is missing or too old. Debian, Ubuntu: apt install ${debian}. macOS: brew install ${brew}.")
    endif()
endmacro()

function(kutuphane hedef baslik kutuphane debian brew)
    find_path(${hedef}_BASLIK ${baslik})
    find_library(${hedef}_KUTUPHANE ${kutuphane})
    if(NOT ${hedef}_BASLIK OR NOT ${hedef}_KUTUPHANE)
        message(FATAL_ERROR "${kutuphane} is missing. Debian, Ubuntu: apt install ${debian}. macOS: brew install ${brew}.")
    endif()
    add_library(${hedef} INTERFACE)
    target_include_directories(${hedef} SYSTEM INTERFACE ${${hedef}_BASLIK})
    target_link_libraries(${hedef} INTERFACE ${${hedef}_KUTUPHANE})
endfunction()

if(APPLE) # macOS 12 has a SQLite that is too old, and the package manager keeps its own out of the usual paths
    list(APPEND CMAKE_PREFIX_PATH /opt/homebrew/opt/sqlite /usr/local/opt/sqlite)
endif()

paket(Qt6 "qt6-base-dev qt6-svg-dev qt6-pdf-dev" qt 6.4
    COMPONENTS Core Gui Network Widgets Svg Pdf PdfWidgets PrintSupport Test)
paket(SQLite3 libsqlite3-dev sqlite 3.38)
paket(Qt6Keychain qtkeychain-qt6-dev qtkeychain)
paket(Boost libboost-dev boost CONFIG)
find_package(Threads REQUIRED)
kutuphane(libzip zip.h zip libzip-dev libzip)
kutuphane(libzint zint.h zint libzint-dev zint)
