// A text by its id, read from the table when it is first wanted. Whoever opens a screen may replace it before, or fill
// its holes.
#pragma once

#include "framework/utils/KSString.h"

#include <optional>

class ScreenText {
public:
    ScreenText(int textId = -1) : mTextID(textId) {} // -1: no text

    const std::string& getText();
    void setText(std::string text) { mText = std::move(text); }
    void resetText() { mText.reset(); } // the table's again

    // See KSString. What gets no value becomes empty.
    template <class... Values>
    void format(const Values&... values)
    {
        mText = KSString::format(getText(), values...);
    }

private:
    int mTextID;
    std::optional<std::string> mText;
};
