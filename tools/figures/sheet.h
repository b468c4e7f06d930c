#pragma once

#include "tools/figures/film.h"

/** Writes the act file of a figure with its animations and packed pictures. */
void saveFigure(const Workshop& workshop, const Entry& figure, const std::string& assets);

/** Writes the animation of an effect with its picture beside it. */
void saveEffect(const Entry& effect, const std::string& assets);

/** All actions of a figure below each other, to judge them by. */
void saveSample(const Workshop& workshop, const Entry& figure, const std::string& file);
void saveSample(const Entry& effect, const std::string& file);

/** All these figures on one picture, each in the moments that matter and with its face. */
void saveCrowd(const Workshop& workshop, const std::vector<const Entry*>& figures,
               const std::string& file);
