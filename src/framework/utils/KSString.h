// Fills the holes of a text with values: "Reach %d points in %d moves!".
//
// A hole is "%", a width, a precision and a letter. One digit is a width filled with blanks, "0" and a digit one
// filled with zeros. A hole with a name, "%(score)d", reads that field of the first value; then all holes need one.
//     s text    d whole number    n number with groups: 1,000    .2f fixed decimals    x 0xff    o 010
//     of a Date: D day  m month  Y, y year  H, I hour  M minutes  S seconds  p a.m or p.m  c all of it
// There is no sign for a percent sign: one that begins no hole stays.
#pragma once

#include "base/Value.h"

namespace KSString {

std::string formatArray(std::string_view rawText, const Value::List& values);
template <class... Values>
std::string format(std::string_view rawText, const Values&... values)
{
    return formatArray(rawText, Value::List{Value(values)...});
}

// Fills up the left side to this width; the empty text gets one sign less.
std::string padString(std::string text, int width, char fill = ' ');
std::string zeroPad(const Value& value, int width = 2);

} // namespace KSString
