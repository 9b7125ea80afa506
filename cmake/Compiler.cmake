# Flags of the four flavours, and the compiler cache.

set(MIREL_FLAVOUR release CACHE STRING "release, dev, sanitize or fuzz")
set(MIREL_SANITIZERS -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
set(MIREL_FLAGS_release -O2 -gline-tables-only)
set(MIREL_FLAGS_dev -O0 -gline-tables-only -D_GLIBCXX_ASSERTIONS)
set(MIREL_FLAGS_sanitize -O1 -gline-tables-only -D_GLIBCXX_ASSERTIONS ${MIREL_SANITIZERS})
set(MIREL_FLAGS_fuzz ${MIREL_FLAGS_sanitize} -fsanitize=fuzzer-no-link)
# A new Debian's compiler and libraries warn of more. That stops a developer, but no player who builds the game.
if(NOT MIREL_FLAVOUR STREQUAL "release")
    set(CMAKE_COMPILE_WARNING_AS_ERROR ON)
endif()
# Without contraction a seed plays the same game on every processor.
set(MIREL_FLAGS -std=c++20 -pthread -gdwarf-4 -ffp-contract=off ${MIREL_FLAGS_${MIREL_FLAVOUR}})

set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
# Checkouts share the compiler cache, so objects name their sources as seen from the checkout. The cache itself makes
# some of these paths relative to the build folder.
add_compile_options(${MIREL_FLAGS} -Wall -Wextra -Wfloat-conversion -Wimplicit-fallthrough
                    -Wno-missing-field-initializers -fdebug-compilation-dir=.
                    -ffile-prefix-map=${PROJECT_SOURCE_DIR}/= -ffile-prefix-map=../../=)
add_link_options(${MIREL_FLAGS} -Wl,--as-needed)

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()
