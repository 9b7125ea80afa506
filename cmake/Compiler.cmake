# Flags of the four flavours, the compiler cache and the precompiled headers.

set(MIREL_FLAVOUR release CACHE STRING "release, dev, sanitize or fuzz")
set(MIREL_SANITIZERS -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
set(MIREL_FLAGS_release -O2 -gline-tables-only)
set(MIREL_FLAGS_dev -O0 -gline-tables-only -D_GLIBCXX_ASSERTIONS)
set(MIREL_FLAGS_sanitize -O1 -gline-tables-only -D_GLIBCXX_ASSERTIONS ${MIREL_SANITIZERS})
set(MIREL_FLAGS_fuzz ${MIREL_FLAGS_sanitize} -fsanitize=fuzzer-no-link)
# Without contraction a seed plays the same game on every processor.
set(MIREL_FLAGS -std=c++20 -pthread -gdwarf-4 -ffp-contract=off ${MIREL_FLAGS_${MIREL_FLAVOUR}})

set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
add_compile_options(${MIREL_FLAGS} -Wall -Wextra -Werror -Wfloat-conversion -Wimplicit-fallthrough
                    -Wno-missing-field-initializers -fdebug-compilation-dir=.)
add_link_options(${MIREL_FLAGS} -Wl,--as-needed)

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
        CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

# Compiles cmake/<header> and sets <result> to the options that use it.
#
# A precompiled header holds its own absolute path, so one in the build folder would keep two checkouts from sharing
# the compiler cache. It lies in the user's cache folder instead, under a name made of all that it depends on.
function(precompile header result)
    if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
        return()
    endif()
    file(GLOB sources ${PROJECT_SOURCE_DIR}/cmake/Precompiled*.h)
    set(identity "${CMAKE_CXX_COMPILER_VERSION} ${MIREL_FLAGS}")
    foreach(source ${sources})
        file(MD5 ${source} sum)
        string(APPEND identity ${sum})
    endforeach()
    string(MD5 key "${identity}")
    if(DEFINED ENV{HOME})
        set(folder $ENV{HOME}/.cache/mirels-potions/headers-${key})
    else()
        set(folder ${PROJECT_BINARY_DIR}/headers-${key})
    endif()
    set(pch ${folder}/${header}.pch)

    file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
    # The compiler itself tells whether one that is there still fits the system's headers.
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${MIREL_FLAGS} -include-pch ${pch} -fsyntax-only -x c++ /dev/null
                    RESULT_VARIABLE stale OUTPUT_QUIET ERROR_QUIET)
    if(stale)
        file(COPY ${sources} DESTINATION ${folder})
        execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${MIREL_FLAGS} -fpch-instantiate-templates
                                -Xclang -fno-pch-timestamp -x c++-header ${folder}/${header} -o ${pch}
                        COMMAND_ERROR_IS_FATAL ANY)
        file(MD5 ${pch} sum)
        file(WRITE ${pch}.sum ${sum})
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${sources} ${pch})
    set(${result} "SHELL:-include-pch \"${pch}\"" PARENT_SCOPE)
endfunction()

precompile(Precompiled.h MIREL_PRECOMPILED)
precompile(PrecompiledTests.h MIREL_PRECOMPILED_TESTS)
