#pragma once

#include "tools/figures/film.h"

/** Writes the act file of a figure with its animations and packed pictures. */
void saveFigure(const Workshop& workshop, const Entry& figure, const std::string& assets);

/** Writes the animation of an effect with its picture beside it. */
void saveEffect(const Entry& effect, const std::string& assets);

/** Saves a picture of all actions of a figure, for manual review. */
void saveSample(const Workshop& workshop, const Entry& figure, const std::string& file);
void saveSample(const Entry& effect, const std::string& file);

/** Saves a picture of all these figures in their main poses, with their faces. */
void saveCrowd(const Workshop& workshop, const std::vector<const Entry*>& figures,
               const std::string& file);
