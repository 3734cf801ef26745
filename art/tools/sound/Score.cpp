/*
 * Parses the text of a score line by line into a Score, and throws a ScoreError with file and line
 * at the first mistake. A line that starts at the margin opens an instrument or a track, takes in
 * a bank or changes a setting; an indented line adds a layer or notes to what was opened last.
 * Layers and settings are stored at once, but note words pile up until the next statement or the
 * end of the file, so that brackets can repeat them as text first. Notes keep their positions in
 * beats, while pitches become Hz.
 */
#include "Score.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <iterator>
#include <sstream>
#include <string_view>

namespace {

// What a word of a score sets: one to three numbers, parted by commas.
template <class T>
struct Key {
    std::string_view name;
    // Pointers to members let one set() fill a Layer, a Track or a Score. Their count is also how
    // many values the word demands, in this order.
    std::vector<double T::*> numbers;
};

const std::vector<Key<Layer>> LAYER_KEYS = {
    {"hz", {&Layer::hz}},
    {"x", {&Layer::times}},
    {"bend", {&Layer::bend, &Layer::bendTime}},
    {"vib", {&Layer::vibratoCents, &Layer::vibratoRate}},
    {"fm", {&Layer::fmRatio, &Layer::fmIndex, &Layer::fmTime}},
    {"n", {&Layer::harmonics}},
    {"tilt", {&Layer::tilt}},
    {"damp", {&Layer::damp}},
    {"width", {&Layer::width}},
    {"a", {&Layer::attack}},
    {"d", {&Layer::decay}},
    {"s", {&Layer::sustain}},
    {"r", {&Layer::release}},
    {"key", {&Layer::lowRingsLonger}},
    {"vol", {&Layer::volume}},
    {"vel", {&Layer::velocityPower}},
    {"pan", {&Layer::pan}},
    {"at", {&Layer::delay}},
};

const std::vector<Key<Track>> TRACK_KEYS = {
    {"vol", {&Track::volume}}, {"pan", {&Track::pan}},     {"room", {&Track::room}},
    {"echo", {&Track::echo}},  {"strum", {&Track::strum}},
};

// Settings take their values as further words, "echo .75 .4", while layers and tracks write
// "bend=12,.1".
const std::vector<Key<Score>> SETTINGS = {
    {"tempo", {&Score::tempo}}, {"loop", {&Score::loop}},     {"end", {&Score::end}},
    {"gain", {&Score::gain}},   {"loud", {&Score::loudness}}, {"swing", {&Score::swing}},
    {"loose", {&Score::loose}}, {"room", {&Score::roomTime}}, {"echo", {&Score::echoBeats, &Score::echoFeedback}},
};

const std::map<std::string_view, Layer::Kind> LAYER_KINDS = {
    {"sine", Layer::Kind::Sine},
    {"harm", Layer::Kind::Harmonics},
    {"noise", Layer::Kind::Noise},
};

// Empty text gives no parts and a separator at the end adds none: "hz=" fails in set() for want of
// a number, and "F4+" is F4 alone. An empty part in the middle is kept.
std::vector<std::string> split(const std::string& text, char separator)
{
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, separator);)
        parts.push_back(part);
    return parts;
}

// Any run of white space is one gap, so no word is empty; addNoteWords() relies on that when it
// looks at word[0].
std::vector<std::string> splitWords(const std::string& text)
{
    std::istringstream in(text);
    return {std::istream_iterator<std::string>(in), {}};
}

// A comment starts with "# "; the sharp of "F#4" is none.
std::string withoutComment(const std::string& line)
{
    for (std::size_t i = 0; i < line.size(); ++i) {
        const bool startsWord = i == 0 || std::isspace(static_cast<unsigned char>(line[i - 1]));
        const bool endsWord = i + 1 == line.size() || std::isspace(static_cast<unsigned char>(line[i + 1]));
        if (line[i] == '#' && startsWord && endsWord)
            return line.substr(0, i);
    }
    return line;
}

class Reader {
public:
    explicit Reader(const std::filesystem::path& path) : mPath(path) {}

    Score read()
    {
        std::ifstream file(mPath);
        if (!file)
            throw ScoreError(mPath.string() + ": can't be read");
        // The score itself must come first, before any bank is added: SoundMaker takes files[0]
        // for its messages and its sorting.
        mScore.files.push_back(mPath);
        for (std::string line; std::getline(file, line);) {
            ++mLine;
            const bool indented = !line.empty() && std::isspace(static_cast<unsigned char>(line[0]));
            line = withoutComment(line);
            const std::vector<std::string> words = splitWords(line);
            if (words.empty())
                continue;
            if (indented)
                readIndented(line, words);
            else
                readStatement(words);
        }
        // No statement follows the last track, so its notes are still waiting here.
        endTrack();
        if (mScore.tempo <= 0)
            fail("the tempo must be above 0");
        // A file without tracks is a bank and needs no length.
        if (!mScore.tracks.empty() && mScore.end <= 0 && mScore.loop <= 0)
            fail("neither \"loop\" nor \"end\" says how long it is");
        return std::move(mScore);
    }

private:
    // A word keeps the line it was written on, also in its repeated copies, so that a mistake
    // found later is reported where it stands.
    struct Word {
        std::string text;
        int line;
    };

    [[noreturn]] void fail(std::string_view what) const
    {
        std::ostringstream message;
        message << mPath.string() << ':' << mLine << ": " << what;
        throw ScoreError(message.str());
    }
    [[noreturn]] void fail(std::string_view word, std::string_view what) const
    {
        std::ostringstream message;
        message << '"' << word << "\" " << what;
        fail(message.str());
    }

    void readStatement(const std::vector<std::string>& words)
    {
        // Must come before anything else, as the waiting notes go to the last track in mScore.
        // With mInstrument cleared too, an indented line below a setting or a "use" has no owner
        // and fails.
        endTrack();
        mInstrument = nullptr;
        const std::string& name = words[0];
        if (name != "use" && name != "inst" && name != "track")
            return set(mScore, SETTINGS, name, {words.begin() + 1, words.end()});
        if (words.size() < 2)
            fail(name, "needs a name");
        // A second "inst" of the same name starts from nothing and replaces the first, even one
        // that came from a bank.
        if (name == "use")
            useBank(words[1]);
        else if (name == "inst")
            mInstrument = &(mScore.instruments[words[1]] = {});
        else
            startTrack(words);
    }

    void useBank(const std::string& name)
    {
        // Banks are found relative to the file that names them, not to the working directory.
        const std::filesystem::path path = (mPath.parent_path() / name).lexically_normal();
        if (!std::filesystem::exists(path))
            fail(name, "is no file");
        if (path == mPath.lexically_normal())
            fail(name, "is this very file");
        Score bank = Reader(path).read();
        // merge() leaves out names that are already there, so an instrument defined above the
        // "use" wins over the bank's. Of the bank, only instruments and file names are kept; its
        // settings and tracks are dropped.
        mScore.instruments.merge(bank.instruments);
        mScore.files.insert(mScore.files.end(), bank.files.begin(), bank.files.end());
    }

    void startTrack(const std::vector<std::string>& words)
    {
        const auto instrument = mScore.instruments.find(words[1]);
        if (instrument == mScore.instruments.end())
            fail(words[1], "is no instrument above this line");
        // The track gets its own copy of the instrument, so a later "inst" of that name doesn't
        // change it.
        mScore.tracks.push_back({instrument->second});
        setKeys(mScore.tracks.back(), TRACK_KEYS, words, 2);
        mInTrack = true;
    }

    // An indented line belongs to the instrument or track above it.
    void readIndented(const std::string& line, const std::vector<std::string>& words)
    {
        if (mInstrument) {
            const auto kind = LAYER_KINDS.find(words[0]);
            if (kind == LAYER_KINDS.end())
                fail(words[0], "is no kind of layer");
            mInstrument->push_back({kind->second});
            setKeys(mInstrument->back(), LAYER_KEYS, words, 1);
        } else if (mInTrack) {
            addNoteWords(line);
        } else {
            fail("an indented line needs an instrument or a track above it");
        }
    }

    template <class T>
    void setKeys(T& target, const std::vector<Key<T>>& keys, const std::vector<std::string>& words, std::size_t first)
    {
        for (std::size_t i = first; i < words.size(); ++i) {
            const std::size_t equals = words[i].find('=');
            if (equals == std::string::npos)
                fail(words[i], "lacks its \"=\"");
            set(target, keys, words[i].substr(0, equals), split(words[i].substr(equals + 1), ','));
        }
    }

    template <class T>
    void set(T& target, const std::vector<Key<T>>& keys, const std::string& name,
             const std::vector<std::string>& values)
    {
        const auto key = std::ranges::find(keys, name, &Key<T>::name);
        if (key == keys.end())
            fail(name, "means nothing here");
        // "bend=12" fails here, as bend needs two numbers; none of a word's numbers can be left to
        // its default.
        if (values.size() != key->numbers.size())
            fail(name, "takes " + std::to_string(key->numbers.size()) + " number(s)");
        for (std::size_t i = 0; i < values.size(); ++i)
            target.*key->numbers[i] = number(values[i]);
    }

    double number(std::string_view text) const
    {
        double value = 0;
        // from_chars ignores the locale, so the decimal sign is always a point. It stops at the
        // first character that doesn't fit, hence the check of the end, and it accepts "inf" and
        // "nan", hence isfinite().
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
            fail(text, "is no number");
        return value;
    }

    // Collects the words of a track's notes, with what stands in brackets repeated: [ ... ]4
    void addNoteWords(const std::string& line)
    {
        // Brackets become words of their own side and bar lines become blanks: "[A4 B4]2 | C4" is
        // read as "[", "A4", "B4", "]2", "C4".
        std::string spaced;
        for (const char c : line)
            spaced += c == '[' ? "[ " : c == ']' ? " ]" : c == '|' ? " " : std::string(1, c);
        for (const std::string& word : splitWords(spaced)) {
            if (word[0] == '[')
                mOpenBrackets.push_back(mNoteWords.size());
            else if (word[0] == ']')
                repeatBracket(number(std::string_view(word).substr(1)));
            else
                mNoteWords.push_back({word, mLine});
        }
    }

    // Closes the innermost open bracket, so they nest: "[A4 [B4]2]2" gives A4 B4 B4 A4 B4 B4. A
    // fraction is cut off, so 2.5 repeats twice.
    void repeatBracket(double times)
    {
        if (mOpenBrackets.empty())
            fail("\"]\" without \"[\"");
        if (times < 1 || times > 1000)
            fail("a bracket repeats 1 to 1000 times");
        // A copy, because inserting into mNoteWords may move the very words that are being
        // repeated. One round already stands there, so the loop adds times - 1.
        const std::vector<Word> repeated(mNoteWords.begin() + mOpenBrackets.back(), mNoteWords.end());
        mOpenBrackets.pop_back();
        for (int i = 1; i < static_cast<int>(times); ++i)
            mNoteWords.insert(mNoteWords.end(), repeated.begin(), repeated.end());
    }

    // Turns the waiting words into notes of the last track; without any it only resets the state.
    // One Note runs through them all and carries beats and velocity along, across repeats too:
    // "[A4 B4:.5]2" lasts 1, .5, .5 and .5 beats.
    void endTrack()
    {
        if (!mOpenBrackets.empty())
            fail("the track above has a \"[\" without \"]\"");
        const int line = mLine;
        Note note;
        for (const Word& word : mNoteWords) {
            // fail() reports mLine, so it points at the word's own line while that word is read.
            mLine = word.line;
            readNote(word.text, note);
            // A rest has no pitches and isn't stored, but its beats still move the next note on.
            if (!note.pitches.empty())
                mScore.tracks.back().notes.push_back(note);
            note.at += note.beats;
        }
        mLine = line;
        mNoteWords.clear();
        mInTrack = false;
    }

    // "F4+A4:.5!80": names, beats, velocity. Beats and velocity hold until changed.
    void readNote(const std::string& word, Note& note) const
    {
        const std::size_t colon = word.find(':');
        const std::size_t bang = word.find('!');
        // A missing sign is npos, larger than any position, so the comparison also holds without a
        // "!". In "F4+A4:.5!80" the colon is at 5 and the bang at 8, which leaves the two
        // characters ".5". Beats must come before velocity: "A4!80:2" fails, as "80:2" is no
        // number.
        if (colon != std::string::npos && colon < bang)
            note.beats = number(std::string_view(word).substr(colon + 1, bang - std::min(bang, colon + 1)));
        if (bang != std::string::npos)
            note.velocity = number(std::string_view(word).substr(bang + 1)) / 100;
        if (note.beats <= 0 || note.velocity <= 0)
            fail(word, "needs a length and a velocity above 0");
        note.pitches.clear();
        const std::string names = word.substr(0, std::min(colon, bang));
        // "." is a rest. It may set beats and velocity like any note, as in ".:2".
        if (names != ".")
            for (const std::string& name : split(names, '+'))
                note.pitches.push_back(pitch(name));
        if (names.empty())
            fail(word, "names no note");
    }

    // "F#4" in Hz; the unpitched "x" counts as A4.
    double pitch(const std::string& name) const
    {
        static constexpr int SEMITONES[] = {9, 11, 0, 2, 4, 5, 7}; // A to G
        if (name == "x")
            return 440;
        const bool altered = name.size() == 3 && (name[1] == '#' || name[1] == 'b');
        if ((name.size() != 2 && !altered) || name[0] < 'A' || name[0] > 'G' || name.back() < '0' || name.back() > '9')
            fail(name, "is no note");
        const int alteration = !altered ? 0 : name[1] == '#' ? 1 : -1;
        // Semitones above C0, where A4 is 9 + 48 = 57. "F#4" is 5 + 1 + 48 = 54, three below, so
        // about 370 Hz. An alteration may cross the octave: "Cb4" is 47, the same as "B3".
        const int semitone = SEMITONES[name[0] - 'A'] + alteration + 12 * (name.back() - '0');
        return 440 * std::pow(2, (semitone - 57) / 12.0);
    }

    std::filesystem::path mPath;
    int mLine = 0;
    Score mScore;
    // Points into mScore.instruments, whose map never moves its elements; null unless the last
    // statement was an "inst".
    Instrument* mInstrument = nullptr;
    bool mInTrack = false;
    std::vector<Word> mNoteWords;
    // Where in mNoteWords each open bracket begins, innermost last. Indices stay valid while the
    // vector grows; iterators wouldn't.
    std::vector<std::size_t> mOpenBrackets;
};

} // namespace

Score readScore(const std::filesystem::path& path) { return Reader(path).read(); }
