#pragma once

class StatChange;

bool IsCurable(const StatChange& change);           // by magic that cures, in battles and elsewhere
