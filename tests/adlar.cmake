# Two headers that define a class of one name end the program at run time, far from either: the linker keeps the code of
# only one of them. Nothing else tells of it.
#   cmake -DKAYNAK=app -P adlar.cmake
file(GLOB_RECURSE basliklar ${KAYNAK}/*.h)
set(hata 0)
foreach(baslik ${basliklar})
    file(STRINGS ${baslik} tanimlar REGEX "^(class|struct) [A-Za-z0-9_]+[^;]*{")
    foreach(tanim ${tanimlar})
        string(REGEX REPLACE "^(class|struct) ([A-Za-z0-9_]+).*" "\\2" ad "${tanim}")
        if(DEFINED yer_${ad} AND NOT yer_${ad} STREQUAL baslik)
            message("${ad}: ${yer_${ad}} and ${baslik}")
            set(hata 1)
        endif()
        set(yer_${ad} ${baslik})
    endforeach()
endforeach()
if(hata)
    message(FATAL_ERROR "One name stands for two classes.")
endif()
