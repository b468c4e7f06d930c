#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace pane {

/** The byte offsets at which words and marks begin, in order. Chinese has no spaces between words,
 *  so they come from a dictionary; a name that it lacks falls into single characters. */
std::vector<size_t> wordStarts(std::string_view text);

/** Adds words that the dictionary lacks, such as the names of people and places. */
void addWords(const std::vector<std::string>& words);

} // namespace pane
