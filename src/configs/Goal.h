// What a level can ask for. The catalogue's table of goals says what each is called and shows.
#pragma once

enum class Goal { Score, Oil, Crabs, Destructable, TrappedBerrys, Eggs };
