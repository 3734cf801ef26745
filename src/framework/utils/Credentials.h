// Keeps keys and tokens out of reports and logs.
#pragma once

#include <string>
#include <string_view>

// The text with the values of cookies, authorizations, tokens and keys left empty, whether they stand in headers,
// addresses, forms or JSON, also JSON inside JSON.
std::string withoutCredentials(std::string_view text);
