# What starts the installed game: an entry in the desktop's menu, and a command. Only now is it known where that lies.
set(home "${CMAKE_INSTALL_PREFIX}/lib/mirels-potions")
set(target "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}")
configure_file("${CMAKE_CURRENT_LIST_DIR}/mirels-potions.desktop" "${target}/share/applications/mirels-potions.desktop"
               @ONLY NO_SOURCE_PERMISSIONS)
file(MAKE_DIRECTORY "${target}/bin")
file(CREATE_LINK "${home}/release/bin/mirels-potions" "${target}/bin/mirels-potions" SYMBOLIC)
