#pragma once

#include "engine/object.h"

namespace pane {

/** Named notifications between parts that don't know each other. Observers are held weakly. */
void observe(const char* name, Link<Object*> observer);
void post(const char* name, Object* object);

/** Requests a message box and returns at once, on any thread. The engine's thread shows it. */
void showMessageBox(const char* text, const char* title);
/** The function that shows the box; while it is null the text is only logged. */
extern void (*messageBoxPresenter)(const char* text, const char* title);
/** Passes the waiting boxes to the presenter. The loop calls it as soon as a screen runs. */
void presentMessageBoxes();

} // namespace pane
