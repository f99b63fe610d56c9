/*
 * Gives the tests their content folder, fixed when they are built.
 */
#include "tests/Stage.h"

const std::string contentFolder = CONTENT_FOLDER;
