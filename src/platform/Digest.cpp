/*
 * Turns bytes into text with OpenSSL: digests as hexadecimal letters, and Base64 in both
 * directions. A digest that fails throws, while text that can't be decoded gives none.
 */
#include "platform/Digest.h"

#include <openssl/evp.h>
#include <stdexcept>

namespace {

const unsigned char* unsignedBytes(std::string_view bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

std::string digest(const char* kind, std::string_view bytes)
{
    unsigned char result[EVP_MAX_MD_SIZE];
    std::size_t size = 0;
    if (!EVP_Q_digest(nullptr, kind, nullptr, bytes.data(), bytes.size(), result, &size))
        throw std::runtime_error(std::string("no digest ") + kind);
    std::string text;
    for (std::size_t i = 0; i < size; ++i)
        for (const int digit : {result[i] >> 4, result[i] & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

} // namespace

std::string md5(std::string_view bytes) { return digest("MD5", bytes); }

std::string sha256(std::string_view bytes) { return digest("SHA256", bytes); }

std::string toBase64(std::string_view bytes)
{
    // Every three bytes begun take four letters: 4 bytes need (4 + 2) / 3 * 4 = 8, and one more
    // for the zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // the library ends it with a zero
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), unsignedBytes(bytes),
                    static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> fromBase64(std::string_view text)
{
    const std::size_t padding = text.size() - (text.find_last_not_of('=') + 1);
    // The library would skip blanks at the ends, and the size reckoned from the text would be
    // wrong.
    if (text.size() % 4 != 0 || padding > 2 || text.find_first_of(" \t\r\n") != text.npos)
        return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), unsignedBytes(text),
                        static_cast<int>(text.size()))
        < 0)
        return std::nullopt;
    // The library decodes padding as zero bytes: "QQ==" gives three, of which two are cut off.
    bytes.resize(bytes.size() - padding);
    return bytes;
}
