// The small functions of KSUtils that build and measure what is on the screen.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "framework/utils/KSUtils.h"
#include "scene/Container.h"
#include "scene/Quad.h"
#include "scene/TextField.h"
#include "scene/TextureAtlas.h"
#include "scene/controls/Label.h"
#include "scene/motion/Juggler.h"
#include "scene/particles/ParticleSystem.h"

namespace KSUtils {

// Running particles at x, y. Without a juggler the application's moves them; no index: in front.
Ref<ParticleSystem> createParticles(Container& parent, int x, int y, const ParticleDef& definition,
                                    const Ref<Texture>& texture, double rateFactor = 1,
                                    double seconds = ParticleSystem::ENDLESS, const Ref<Juggler>& juggler = nullptr,
                                    int childIndex = -1);
// None when the atlas has no such frames.
Ref<GameSprite> gameSpriteFromPrefix(std::string_view prefix, const TextureAtlas& atlas, double fps = -1,
                                     Listener onComplete = {},
                                     GameSprite::AnimState state = GameSprite::ANIM_STATE_PLAY_ONCE,
                                     bool reverse = false);

// Texts, with GAMETEXT_PADDING around them. No field, no effect.
Rectangle getTextFieldRect(const TextField* field);
void textFieldAutoSizeToContents(TextField* field);  // the field fits the text
void textFieldAutoScaleToContents(TextField* field); // the same, and shrinks the text when the field does

inline void changeLabelColor(Label& label, std::uint32_t color) { label.setColor(color); }

inline double getFontAscent(const BitmapFont& font) { return font.baseline(); }
inline double getFontNativeSize(const BitmapFont& font) { return font.size(); }
inline double getFontDescent(const BitmapFont& font) { return font.lineHeight() - font.baseline(); }
int getFontCenteredOffsetY(const BitmapFont& font, double height);

// Tells the colours on the way from one to the other. Add it to a juggler; a tween that is given is used again.
Ref<Tween> getColourTween(std::uint32_t from, std::uint32_t to, double seconds, std::string_view easing,
                          Callback<std::uint32_t> onColor, Ref<Tween> tween = nullptr);
// Grows and shrinks, about its centre if it shall.
Ref<Tween> doPulse(const Ref<DisplayObject>& object, Juggler& juggler, bool center = true, double seconds = 0.5,
                   int repeatCount = 0, double scale = 1.4);

// Covers all that a window of any shape shows of the canvas.
Ref<Quad> createVeil(std::uint32_t color = 0xFFFFFF);

// Places. The canvas begins at the stage offset.
Point getDisplayObjectGlobalCenter(const DisplayObject& object, bool onCanvas = true);
double getLeftDrawOffsetX(); // the first coordinates worth drawing at: those of the screen, within the background
double getTopDrawOffsetY();
Point getRotatedPoint(double angle, Point point, Point pivot = {});
inline Point rotatePoint(Point point, double angle) { return getRotatedPoint(angle, point); }
int calcDistanceSquared(Point a, Point b);

void cleanUpDisplayObject(DisplayObject* object); // takes it away and ends it
void ReplaceListener(EventDispatcher& dispatcher, std::string_view type, const Listener& old, const Listener& fresh);

} // namespace KSUtils
