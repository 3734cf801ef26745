// Somebody whom the game can do without. Until a real one takes the place, a neutral one answers, at once and as if
// nobody were there:
//
//     class Highscores : public Object, public Replaceable<Highscores> { virtual void post(int score) {} };
//     Highscores::use(create<ServerHighscores>());
#pragma once

#include "base/Singleton.h"

template <class T>
class Replaceable {
public:
    static T& getInstance() { return *Slot::getInstance().current; }
    // From here on this one answers. The game may have asked the one before already.
    static void use(Ref<T> real) { Slot::getInstance().current = std::move(real); }

private:
    struct Slot : Object, Singleton<Slot> {
        Ref<T> current = create<T>();
    };
};
