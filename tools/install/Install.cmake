# cmake --install: the game, its server and its packs lie to each other as in the build folder, and so find each other
# in the same way. README.md tells the commands.
install(TARGETS mirels-potions mirel-server RUNTIME DESTINATION lib/mirels-potions/release/bin)
install(FILES ${PROJECT_SOURCE_DIR}/src/app/alsoft.conf DESTINATION lib/mirels-potions/release/bin)
install(DIRECTORY ${PROJECT_SOURCE_DIR}/build/data DESTINATION lib/mirels-potions)
install(SCRIPT ${CMAKE_CURRENT_LIST_DIR}/Entries.cmake)

# Every installation writes it anew. One that root had made would be in the way of the next build.
file(TOUCH ${PROJECT_BINARY_DIR}/install_manifest.txt)
