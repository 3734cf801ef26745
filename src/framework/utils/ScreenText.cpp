/*
 * Looks the text up at the first request and keeps it.
 */
#include "framework/utils/ScreenText.h"

#include "framework/assetSystem/AssetManager.h"

const std::string& ScreenText::getText()
{
    if (!mText)
        mText = AssetManager::getTextFromId(mTextID);
    return *mText;
}
