/*
 * Looks the text up on first use and keeps that copy, so later changes to the table show only
 * after resetText().
 */
#include "framework/assets/ScreenText.h"

#include "framework/assets/AssetManager.h"

const std::string& ScreenText::getText()
{
    if (!mText)
        mText = AssetManager::getTextFromId(mTextID);
    return *mText;
}
