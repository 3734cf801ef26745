// What the objects of the board need of the screen that shows them. None of it has to be there: the rules run without
// pictures and without a clock.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "scene/Container.h"
#include "scene/motion/Juggler.h"

class Block;

class BoardPictures {
public:
    virtual ~BoardPictures() = default;
    virtual Ref<Texture> getTextureByID(int image) const = 0; // none when it isn't there
    // All of an atlas whose names begin so, in the order of their names.
    virtual KSFrameClip::Frames getTexturesFromAtlas(std::string_view prefix, int atlas) const = 0;
};

struct BoardScreen {
    const BoardPictures* pictures = nullptr;
    Ref<Juggler> juggler;                         // moves all clips
    bool autoTesting = false;                     // the automatic player runs: everything goes a hundred times faster
    Callback<Block*> blockFinishedAnimating;      // the clip of its state has come to an end
    Callback<int> doBlockFinishedRemoveAnimation; // a cell's trap has burst

    KSFrameClip::Frames frames(const std::vector<int>& images) const;
    KSFrameClip::Frames frames(std::string_view prefix) const; // of the board's atlas
    void run(const Ref<GameSprite>& clip) const;
};
