/*
 * Builds, while the program starts, the picture lists and offsets that the board's animations
 * read. Small helpers turn the first id of a series into a list of ids, BERRIES holds those first
 * ids for each colour, and table() puts the lists of five berries and six other kinds into one
 * array indexed by code. The definitions are initialised from top to bottom, so the helper lists
 * and BERRIES have to stay above the tables that copy from them. Columns of the offset tables
 * follow the same order of codes, and a list and its offset belong together.
 */
#include "game/view/BoardAnimConstants.h"

#include "framework/assets/Ids.h"

using Anim = BoardAnimConstants;

namespace {

// Pictures of one series, by their numbers. Their ids follow one another.
Anim::Frames series(int first, std::initializer_list<int> numbers)
{
    // Numbers count from 1, so with first = 100 the list {1, 2, 2, 1} gives 100, 101, 101, 100.
    // Nothing checks that a number lies within the series; too high a one would give the id of
    // some other picture.
    Anim::Frames frames;
    for (const int number : numbers)
        frames.push_back(first + number - 1);
    return frames;
}

Anim::Frames upTo(int first, int count)
{
    // Each picture once and in order: first = 200 and count = 4 give 200 to 203. A count of 0
    // gives an empty list, which means no pictures.
    Anim::Frames frames;
    for (int i = 0; i < count; ++i)
        frames.push_back(first + i);
    return frames;
}

Anim::Frames repeated(int id, std::size_t times, Anim::Frames rest = {})
{
    // The copies go in front of rest, so id 100 three times before {101, 102} gives 100, 100, 100,
    // 101, 102. As rest is taken by value, the caller's list stays as it was.
    rest.insert(rest.begin(), times, id);
    return rest;
}

// The first pictures of each berry's series.
struct Berry {
    // BERRY fills these by position. All are ints, so two swapped entries would still compile and
    // show the wrong pictures.
    int still, idle, press, release, drop, pop, scoreMult, glow;
};
// The colour is pasted into the names of the ids, so a colour that lacks one of these pictures
// fails to compile.
#define BERRY(COLOUR)                                                                                                  \
    {                                                                                                                  \
        Ids::IMG_CORE_##COLOUR##_GEM_ID, Ids::IMG_CORE_##COLOUR##_GEM_IDLE_001_ID,                                     \
            Ids::IMG_CORE_##COLOUR##_GEM_PRESS_001_ID, Ids::IMG_CORE_##COLOUR##_GEM_RELEASE_001_ID,                    \
            Ids::IMG_CORE_##COLOUR##_GEM_DROP_001_ID, Ids::IMG_CORE_##COLOUR##_GEM_POP_001_ID,                         \
            Ids::IMG_CORE_##COLOUR##_GEM_SCORE_MULT_001_ID, Ids::IMG_CORE_##COLOUR##_GLOW_001_ID                       \
    }
// The place in this array is the berry's code, from 0 for blue to 4 for yellow. table(), IDLES and
// RELEASE rely on this order.
const Berry BERRIES[] = {BERRY(BLUE), BERRY(RED), BERRY(GREEN), BERRY(PURPLE), BERRY(YELLOW)};
#undef BERRY

const Anim::Frames NONE;
const Anim::Frames SPIDER = {Ids::IMG_CORE_SPIDER_ID};
const Anim::Frames BLOCKER = {Ids::IMG_CORE_DESTRUCTABLE_ID};
const Anim::Frames OBSTACLE = {Ids::IMG_CORE_OBSTACLE6_ID};
const Anim::Frames EGG = {Ids::IMG_CORE_EGG_00_ID};
const Anim::Frames SPIDER_REMOVE = upTo(Ids::IMG_CORE_SPIDER_REMOVE001_ID, 18);
// Picture 11 stands there seven times, so of the 17 entries, about 1.1 seconds at 15 a second, it
// fills nearly half a second. POST_POP_BAD_BLOCKS takes the series up again at 12.
const Anim::Frames BLOCKER_REMOVE =
    series(Ids::IMG_CORE_DESTRUCTABLE_REMOVE_001_ID, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 11, 11, 11, 11, 11, 11});
// Named one by one, since some pictures return out of turn, as 04 after 09 and 14 after 20. So
// nothing here depends on the egg's ids following one another. The 29 entries last just under two
// seconds at 15 a second.
const Anim::Frames EGG_IDLE = {
    Ids::IMG_CORE_EGG_01_ID, Ids::IMG_CORE_EGG_02_ID, Ids::IMG_CORE_EGG_03_ID, Ids::IMG_CORE_EGG_04_ID,
    Ids::IMG_CORE_EGG_05_ID, Ids::IMG_CORE_EGG_05_ID, Ids::IMG_CORE_EGG_07_ID, Ids::IMG_CORE_EGG_07_ID,
    Ids::IMG_CORE_EGG_09_ID, Ids::IMG_CORE_EGG_04_ID, Ids::IMG_CORE_EGG_11_ID, Ids::IMG_CORE_EGG_12_ID,
    Ids::IMG_CORE_EGG_13_ID, Ids::IMG_CORE_EGG_14_ID, Ids::IMG_CORE_EGG_15_ID, Ids::IMG_CORE_EGG_16_ID,
    Ids::IMG_CORE_EGG_17_ID, Ids::IMG_CORE_EGG_18_ID, Ids::IMG_CORE_EGG_18_ID, Ids::IMG_CORE_EGG_20_ID,
    Ids::IMG_CORE_EGG_14_ID, Ids::IMG_CORE_EGG_22_ID, Ids::IMG_CORE_EGG_11_ID, Ids::IMG_CORE_EGG_04_ID,
    Ids::IMG_CORE_EGG_05_ID, Ids::IMG_CORE_EGG_04_ID, Ids::IMG_CORE_EGG_03_ID, Ids::IMG_CORE_EGG_02_ID,
    Ids::IMG_CORE_EGG_01_ID};
// The same five pictures with which EGG_IDLE ends, back to 01.
const Anim::Frames EGG_RELEASE = {Ids::IMG_CORE_EGG_05_ID, Ids::IMG_CORE_EGG_04_ID, Ids::IMG_CORE_EGG_03_ID,
                                  Ids::IMG_CORE_EGG_02_ID, Ids::IMG_CORE_EGG_01_ID};
const Anim::Frames EGG_DROP = {Ids::IMG_CORE_EGG_01_ID, Ids::IMG_CORE_EGG_02_ID, Ids::IMG_CORE_EGG_03_ID};

// What the berries show in a state, then claw, blocker, obstacle, hole, invisible obstacle and egg.
template <class OfBerry>
Anim::FrameTable table(OfBerry ofBerry, Anim::Frames claw, Anim::Frames blocker, Anim::Frames obstacle,
                       Anim::Frames hole, Anim::Frames invisible, Anim::Frames egg)
{
    // ofBerry gets a reference to the element of BERRIES itself, not a copy, and RELEASE depends
    // on that. The order of the eleven lists is the order of the codes; a new code needs its place
    // here, in IDLES and in every offset table.
    return {ofBerry(BERRIES[0]), ofBerry(BERRIES[1]),  ofBerry(BERRIES[2]), ofBerry(BERRIES[3]),
            ofBerry(BERRIES[4]), std::move(claw),      std::move(blocker),  std::move(obstacle),
            std::move(hole),     std::move(invisible), std::move(egg)};
}

} // namespace

// clang-format off
const Anim::FrameTable Anim::STATIC = table([](const Berry& berry) { return Frames{berry.still}; },
    SPIDER, BLOCKER, OBSTACLE, OBSTACLE, OBSTACLE, EGG);
// Written without table(), as each berry has its own run of pictures and its own length: red has 4
// entries, purple 12. The rows must therefore keep the order of BERRIES by hand.
const Anim::FrameTable Anim::IDLES = {
    series(BERRIES[0].idle, {1, 2, 3, 2, 1}),
    series(BERRIES[1].idle, {1, 2, 2, 1}),
    series(BERRIES[2].idle, {1, 2, 3, 4, 5, 6, 7, 6, 5, 4, 1}),
    series(BERRIES[3].idle, {1, 2, 3, 4, 5, 6, 6, 5, 4, 3, 2, 1}),
    series(BERRIES[4].idle, {1, 2, 3, 4, 3, 2, 1}),
    NONE, NONE, NONE, NONE, NONE, EGG_IDLE};
const Anim::FrameTable Anim::PRESS = table([](const Berry& berry) { return upTo(berry.press, 4); },
    SPIDER, BLOCKER, OBSTACLE, NONE, NONE, EGG_IDLE);
const Anim::FrameTable Anim::RELEASE = table([](const Berry& berry) { // the blue one's last picture is left out
        // Blue is recognised by its address in BERRIES, so the parameter has to stay a reference.
        // Its picture 4 stands twice to make up for the fifth, so every berry's release has five
        // entries and lasts a third of a second at 15 a second.
        return &berry == &BERRIES[0] ? series(berry.release, {1, 2, 3, 4, 4}) : upTo(berry.release, 5);
    },
    SPIDER, BLOCKER, OBSTACLE, NONE, NONE, EGG_RELEASE);
const Anim::FrameTable Anim::DROP = table([](const Berry& berry) { return upTo(berry.drop, 5); },
    SPIDER, BLOCKER, OBSTACLE, NONE, NONE, EGG_DROP);
// The egg has no pictures of its own here: its still one stands six times, as long as the six
// pictures of a berry.
const Anim::FrameTable Anim::POP = table([](const Berry& berry) { return upTo(berry.pop, 6); },
    SPIDER_REMOVE, BLOCKER_REMOVE, NONE, NONE, NONE, repeated(Ids::IMG_CORE_EGG_00_ID, 6));
// The first pop picture stands ten times, then 2 to 6 follow: 15 entries, one second at 15 a
// second, of which two thirds are waiting.
const Anim::FrameTable Anim::POP_TRAPPED = table( // it waits for its trap to open
    [](const Berry& berry) { return repeated(berry.pop, 10, upTo(berry.pop + 1, 5)); },
    SPIDER_REMOVE, BLOCKER_REMOVE, NONE, NONE, NONE, NONE);
const Anim::FrameTable Anim::POST_POP_BAD_BLOCKS = table([](const Berry&) { return NONE; },
    upTo(Ids::IMG_CORE_SPIDER_POP001_ID, 9),
    series(Ids::IMG_CORE_DESTRUCTABLE_REMOVE_001_ID, {12, 12, 13, 13, 14, 14}), NONE, NONE, NONE, NONE);
const Anim::FrameTable Anim::SCORE_MULTS = table([](const Berry& berry) {
        return series(berry.scoreMult, {1, 2, 3, 4, 5, 6, 7, 8, 9, 8, 7, 6, 5, 4, 3, 2, 1});
    },
    NONE, NONE, NONE, NONE, NONE, NONE);
const Anim::FrameTable Anim::GLOWS = table([](const Berry& berry) { return upTo(berry.glow, 4); },
    NONE, NONE, NONE, NONE, NONE, NONE);

// The first id is the picture named 00, so number 1 means 00 and 8 means 07. The list ends on the
// picture with which it began.
const Anim::Frames Anim::COUNTER_GLINT_IDS = series(Ids::IMG_CORE_TRAP_SHEEN_00_ID, {1, 2, 3, 4, 5, 6, 7, 8, 1});
const Anim::Frames Anim::COUNTER_POP_IDS
    = series(Ids::IMG_CORE_TRAP_REMOVE_01_ID, {1, 2, 3, 4, 5, 6, 7, 7, 7, 8, 9, 10, 11, 12, 13, 14});
const Anim::Frames Anim::EGG_CRACK_IDS = upTo(Ids::IMG_CORE_EGG_CRACK_01_ID, 6);
const Anim::Frames Anim::SPIDER_POLLUTE_IDS = upTo(Ids::IMG_CORE_SPIDER_WALK_001_ID, 15);

//                                       blue        red         green       purple      yellow      claw        blocker     obstacle hole     invisible egg
const Anim::Offsets Anim::STATIC_OFFSETS            {{{0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {-2, -4},   {0, 6},  {0, 6},  {0, 6},  {0, 0}}};
// The outer braces are the array and the array within it, the inner pairs are x and y. The egg's
// moving pictures begin 40 higher than its still one, hence the same -40 for idle, press, release
// and drop.
const Anim::Offsets Anim::IDLES_OFFSETS             {{{5, 0},     {2, 4},     {1, 2},     {0, 11},    {1, 1},     {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, -40}}};
const Anim::Offsets Anim::PRESS_OFFSETS             {{{2, 2},     {2, 4},     {-2, 4},    {-3, 13},   {0, 3},     {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, -40}}};
const Anim::Offsets Anim::RELEASE_OFFSETS           {{{4, -3},    {1, -3},    {-1, -1},   {-1, 8},    {2, -1},    {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, -40}}};
const Anim::Offsets Anim::DROP_OFFSETS              {{{5, -8},    {2, -9},    {1, -6},    {0, -2},    {4, -8},    {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, -40}}};
// Back to 0 for the egg, because its list in POP shows the still picture, which has no offset in
// STATIC_OFFSETS either.
const Anim::Offsets Anim::POP_OFFSETS               {{{-19, -14}, {-20, -16}, {-19, -18}, {-23, -10}, {-21, -16}, {-18, -33}, {-18, -29}, {0, 0},  {0, 0},  {0, 0},  {0, 0}}};
const Anim::Offsets Anim::POST_POP_BAD_BLOCK_OFFSETS{{{0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {-85, -37}, {-18, -28}, {0, 0},  {0, 0},  {0, 0},  {0, 0}}};
const Anim::Offsets Anim::SCORE_MULTS_OFFSETS       {{{0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, 0}}};
const Anim::Offsets Anim::GLOW_OFFSETS              {{{-7, -3},   {-7, 3},    {-7, -2},   {-7, -1},   {-7, 0},    {0, 0},     {0, 0},     {0, 0},  {0, 0},  {0, 0},  {0, -40}}};
const Anim::Offsets Anim::POWER_OVERLAY_OFFSETS     {{{-15, -7},  {-15, -7},  {-15, -7},  {-15, -7},  {-15, -7},  {-12, -11}, {-5, -8},   {0, 0},  {0, 0},  {0, 0},  {0, 0}}};
const Anim::Offsets Anim::MARK_UNDERLAY_OFFSETS     {{{-42, -34}, {-42, -32}, {-42, -32}, {-42, -32}, {-42, -32}, {-42, -41}, {-42, -33}, {0, 0},  {0, 0},  {0, 0},  {0, 0}}};

//                                                             1 layer                                 2 layers                                3 layers
const std::array<int, Anim::MAX_OIL_TURNS> Anim::OIL_IMG_IDS{  Ids::IMG_CORE_OIL_REMOVE_2_ORIG_ID,      Ids::IMG_CORE_OIL_REMOVE_2_ORIG_ID,      Ids::IMG_CORE_OIL_REMOVE_2_ORIG_ID};
// Indexed by layers less one, so one layer reads entry 0. Two and three layers share a glow.
const std::array<int, Anim::MAX_OIL_TURNS> Anim::OIL_GLOW_IDS{ Ids::IMG_CORE_OIL_REMOVE_ORIG_GLOW_1_ID, Ids::IMG_CORE_OIL_REMOVE_ORIG_GLOW_2_ID, Ids::IMG_CORE_OIL_REMOVE_ORIG_GLOW_2_ID};
// clang-format on
