# Compiles for a browser: clang itself with emscripten's flags, so that the compiler's cache works as it does for the
# desktop. Only links go through emscripten. `tools/page/kit` makes all that this names.
set(CMAKE_SYSTEM_NAME Generic)
set(CMAKE_SYSTEM_PROCESSOR wasm32)
set(KIT ${CMAKE_CURRENT_LIST_DIR}/../../build/kit)
cmake_path(NORMAL_PATH KIT)
set(CMAKE_C_COMPILER /usr/lib/llvm-19/bin/clang)
set(CMAKE_CXX_COMPILER /usr/lib/llvm-19/bin/clang++)
set(CMAKE_AR /usr/lib/llvm-19/bin/llvm-ar)
set(CMAKE_RANLIB /usr/lib/llvm-19/bin/llvm-ranlib)
set(CMAKE_TRY_COMPILE_TARGET_TYPE STATIC_LIBRARY)
set(CMAKE_EXECUTABLE_SUFFIX_CXX .js)

# Exceptions in their old form, and neither SIMD nor threads: Safari 16.0 has none of the newer things.
set(FLAGS "--target=wasm32-unknown-emscripten --sysroot=${KIT}/emscripten/cache/sysroot -DEMSCRIPTEN \
-Xclang -iwithsysroot/include/compat -fwasm-exceptions -mllvm -wasm-enable-sjlj \
-mllvm -combiner-global-alias-analysis=false -mllvm -disable-lsr")
set(CMAKE_C_FLAGS_INIT "${FLAGS}")
set(CMAKE_CXX_FLAGS_INIT "${FLAGS}")
set(CMAKE_C_STANDARD_INCLUDE_DIRECTORIES ${KIT}/sources/include ${KIT}/sources/include/SDL2)
set(CMAKE_CXX_STANDARD_INCLUDE_DIRECTORIES ${KIT}/sources/include ${KIT}/sources/include/SDL2)
# SDL asks for the two functions of JavaScript, and Box2D's world needs a larger stack than the usual 64 KB.
set(CMAKE_EXE_LINKER_FLAGS_INIT "-fwasm-exceptions -sSUPPORT_LONGJMP=wasm -sSTACK_SIZE=2MB -L${KIT}/lib \
'-sDEFAULT_LIBRARY_FUNCS_TO_INCLUDE=$autoResumeAudioContext,$dynCall'")
# Debian 12's binaryen is older than emscripten wants, and prints what it has found.
set(CMAKE_CXX_LINK_EXECUTABLE "${KIT}/emscripten/em++ -Wno-version-check <CMAKE_CXX_LINK_FLAGS> <LINK_FLAGS> <OBJECTS> \
-o <TARGET> <LINK_LIBRARIES> >/dev/null")
