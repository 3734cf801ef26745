// A service that the game can do without. Until somebody provides a real one, a neutral one answers:
//
//     class Highscores : public Object, public Service<Highscores> { virtual void post(int score) {} };
//     Highscores::use(create<ServerHighscores>());
#pragma once

#include "base/Singleton.h"

template <class T>
class Service {
public:
    static T& getInstance() { return *Slot::getInstance().service; }
    // From here on this one answers. The game may have asked the one before already.
    static void use(Ref<T> service) { Slot::getInstance().service = std::move(service); }

private:
    struct Slot : Object, Singleton<Slot> {
        Ref<T> service = create<T>();
    };
};
