// Fingerprints of bytes, and bytes as plain letters.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// In small hexadecimal letters. MD5 is for servers that ask for it; it protects nothing.
std::string md5(std::string_view bytes);
std::string sha256(std::string_view bytes);

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text); // none when the text is no whole Base64
