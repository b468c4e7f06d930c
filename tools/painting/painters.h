#pragma once

#include <functional>
#include <string>

/** Paints `count` pictures on all processors, beginning with the first, and tells which one is
 * being painted, because all of them take minutes. An exception stops the program: the build would
 * go on with a part of the pictures otherwise. */
void paintAll(size_t count, const std::function<std::string(size_t)>& name,
              const std::function<void(size_t)>& paint);
