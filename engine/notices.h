#pragma once

#include "engine/object.h"

namespace pane {

/** Named notices between parts that don't know each other. Observers are held weakly. */
void observe(const char* name, Link<Object*> observer);
void post(const char* name, Object* object);

/** Asks for a message box. Returns at once, on any thread; the box is shown on the engine's. */
void showMessageBox(const char* text, const char* title);
/** Who shows it; without one it is only logged. */
extern void (*messageBoxPresenter)(const char* text, const char* title);
/** Hands the waiting boxes to the presenter. The loop calls it as soon as a screen runs. */
void presentMessageBoxes();

} // namespace pane
