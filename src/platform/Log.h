#pragma once
#include <cstdio>
#include <string>
namespace Log {
inline void Line(const std::string&) {}
inline void Warning(const std::string& s) { std::fprintf(stderr, "%s\n", s.c_str()); }
inline void Error(const std::string& s) { std::fprintf(stderr, "%s\n", s.c_str()); }
}
