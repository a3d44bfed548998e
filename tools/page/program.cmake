# How the page's program is linked. Phones end pages that take much memory, so it begins small and grows in small steps.
target_link_options(fellmarch PRIVATE
  -O2 -sALLOW_MEMORY_GROWTH -sINITIAL_MEMORY=32MB -sMEMORY_GROWTH_GEOMETRIC_STEP=0.05 -sENVIRONMENT=web,worker -sFORCE_FILESYSTEM
  -sMIN_WEBGL_VERSION=1 -sMAX_WEBGL_VERSION=2 -sGL_SUPPORT_AUTOMATIC_ENABLE_EXTENSIONS=0 -sEXIT_RUNTIME=0
  --js-library ${CMAKE_SOURCE_DIR}/src/engine/platform/page/library.js
  -sEXPORTED_RUNTIME_METHODS=ccall,FS -sEXPORTED_FUNCTIONS=_main,_malloc,_free
  -sINCOMING_MODULE_JS_API=canvas,arguments,print,printErr,setStatus,preRun,locateFile,noInitialRun,onRuntimeInitialized,instantiateWasm,noExitRuntime,onAbort)
set_target_properties(fellmarch PROPERTIES LINK_DEPENDS ${CMAKE_SOURCE_DIR}/src/engine/platform/page/library.js)
