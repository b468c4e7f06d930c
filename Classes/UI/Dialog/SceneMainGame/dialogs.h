#pragma once

// The dialogs that exist. The rows of the others in dialogs.inl answer null until their header is
// here. Only the sources of DialogCatalogue include this file.

#include "Classes/UI/Controller/full_screen_layer.h"
