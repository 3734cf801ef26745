// Fields by name: settings, definitions and records that documents write into, copies are made of
// and panels show. The class says in its header that it has such fields, and lists them in its source:
//
//     class BoardConstants : public Object {
//     public:
//         static inline int HEX_W = 72;
//         static inline int MIN_MATCH_SIZE = 3;
//         HAS_FIELDS(BoardConstants)
//     };
//
//     FIELDS(BoardConstants, Object,
//            FIELD(HEX_W),
//            FIELD(MIN_MATCH_SIZE, Within{2, 9}))
#pragma once

#include "base/Value.h"

#include <cmath>
#include <functional>
#include <limits>
#include <optional>
#include <typeinfo>

// Formatted by hand: older versions of clang-format tear "requires" apart.
// clang-format off

enum class Write { Done, NoSuchField, Fixed, WrongKind, OutOfRange };
enum class Convert {
    Lenient, // what a document says, turned into the field's kind
    Strict   // the same kind only; a whole number may stand for a real one
};

// Rules that a row of the list can carry.
struct Within { double least, most; };           // numbers outside are refused, and lists with fewer or more entries
struct Each { double least, most; };             // the same for the entries of a list
struct Above { double limit; };                  // the limit itself is refused too: Above{0} for a divisor
struct Check { bool (*accepts)(const Value&); }; // whatever it doesn't accept is refused
struct Fixed {};                                 // read, never written from outside; constants are so by themselves
struct Secret {};                                // never shown, logged or reported, nor written by a document
struct Shared {};                                // a copy of the object holds the same list or record

// How kinds of fields turn into values and back. A kind without these is copied with its object, never written.
Value toValue(bool);
Value toValue(std::int32_t);
Value toValue(std::uint32_t);
Value toValue(double);
Value toValue(const std::string&);
Value toValue(const Value&);
bool fromValue(const Value&, bool& out, Convert);
bool fromValue(const Value&, std::int32_t& out, Convert);
bool fromValue(const Value&, std::uint32_t& out, Convert);
bool fromValue(const Value&, double& out, Convert);
bool fromValue(const Value&, std::string& out, Convert);
bool fromValue(const Value&, Value& out, Convert);
template <class T>
Value toValue(const std::vector<T>& list)
{
    Value::List values;
    for (const T& each : list)
        values.push_back(toValue(each));
    return values;
}
template <class T>
bool fromValue(const Value& value, std::vector<T>& out, Convert convert) // whole or not at all
{
    const Value::List* values = value.list();
    std::vector<T> list;
    for (std::size_t i = 0; values && i < values->size(); ++i)
        if (T each{}; fromValue((*values)[i], each, convert))
            list.push_back(std::move(each));
        else
            return false;
    if (values)
        out = std::move(list);
    return values != nullptr;
}

class Field {
public:
    template <class T, class... Rules>
    Field(std::string_view name, T* setting, Rules... rules) // one for the whole class
        : Field(name, [setting](const Object*) -> T& { return *setting; }, rules...)
    {
        mCopy = nullptr;
    }
    template <class Class, class T, class... Rules>
    Field(std::string_view name, T Class::*member, Rules... rules) // one in every object
        : Field(
              name,
              [member](const Object* object) -> T& {
                  return const_cast<Class*>(static_cast<const Class*>(object))->*member;
              },
              rules...)
    {
    }

    std::string_view name() const { return mName; }
    bool isFixed() const { return mFixed; }
    bool isSecret() const { return mSecret; }
    // A number, or a list of them, that no rule keeps within limits. No document may write one.
    bool takesAnyNumber() const { return mTakesAnyNumber && !mFixed && !mSecret; }

    // The object is none for a setting of the class itself.
    Value get(const Object* object) const { return mGet ? mGet(object) : Value(); }
    Write set(Object* object, const Value& value, Convert convert) const
    {
        if (mFixed)
            return Write::Fixed;
        return mSet ? mSet(object, value, convert) : Write::WrongKind;
    }
    // Keeps what stands there. The answer puts it back, whatever the rules say of it.
    std::function<void()> keep(Object* object) const { return mKeep ? mKeep(object) : [] {}; }
    void copy(const Object& from, Object& to) const
    {
        if (mCopy)
            mCopy(from, to);
    }

private:
    template <class Access, class... Rules>
        requires std::invocable<Access, const Object*>
    Field(std::string_view name, Access access, Rules... rules) : mName(name)
    {
        using T = std::remove_reference_t<std::invoke_result_t<Access, const Object*>>;
        (apply(rules), ...);
        mFixed |= std::is_const_v<T>;
        if constexpr (isNumber<T>)
            mTakesAnyNumber = !mLimits && !mCheck;
        else if constexpr (requires(T list) { requires isNumber<typename T::value_type>; } && !std::same_as<T, std::string>)
            mTakesAnyNumber = !mEntries && !mCheck;
        if constexpr (requires(const T& field) { toValue(field); })
            mGet = [access](const Object* object) { return toValue(access(object)); };
        if constexpr (requires(T& field) { fromValue(Value(), field, Convert::Strict); })
            mSet = [access, limits = mLimits, entries = mEntries, check = mCheck](Object* object, const Value& value,
                                                                                  Convert convert) {
                T next = access(object);
                if (!fromValue(value, next, convert))
                    return Write::WrongKind;
                if ((limits && !isWithin(next, *limits)) || (entries && !isEachWithin(next, *entries))
                    || (check && !check(toValue(next))))
                    return Write::OutOfRange;
                access(object) = std::move(next);
                return Write::Done;
            };
        if constexpr (std::is_copy_assignable_v<T>)
            mKeep = [access](Object* object) -> std::function<void()> {
                return [access, object, kept = access(object)] { access(object) = kept; };
            };
        if constexpr (std::is_copy_assignable_v<T>)
            mCopy = [access, shared = (std::same_as<Rules, Shared> || ...)](const Object& from, Object& to) {
                if constexpr (std::same_as<T, Value>)
                    access(&to) = shared ? access(&from) : access(&from).copy();
                else
                    access(&to) = access(&from);
            };
    }
    void apply(Within limits) { mLimits = limits; }
    void apply(Each limits) { mEntries = limits; }
    void apply(Above above)
    {
        constexpr double ENDLESS = std::numeric_limits<double>::infinity();
        mLimits = Within{std::nextafter(above.limit, ENDLESS), ENDLESS};
    }
    void apply(Check check) { mCheck = check.accepts; }
    void apply(Fixed) { mFixed = true; }
    void apply(Secret) { mSecret = true; }
    void apply(Shared) {}

    template <class T>
    static constexpr bool isNumber = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

    template <class T>
    static bool isEachWithin(const T& list, Each limits)
    {
        if constexpr (requires { list.begin(); })
            for (const auto& each : list)
                if (!isWithin(each, {limits.least, limits.most}))
                    return false;
        return true;
    }
    template <class T>
    static bool isWithin(const T& value, Within limits)
    {
        double measure = 0;
        if constexpr (std::is_arithmetic_v<T>)
            measure = value;
        else if constexpr (requires { value.size(); })
            measure = static_cast<double>(value.size());
        return measure >= limits.least && measure <= limits.most;
    }

    std::string_view mName;
    bool mFixed = false;
    bool mSecret = false;
    bool mTakesAnyNumber = false;
    std::optional<Within> mLimits;
    std::optional<Each> mEntries;
    bool (*mCheck)(const Value&) = nullptr;
    std::function<Value(const Object*)> mGet;
    std::function<Write(Object*, const Value&, Convert)> mSet;
    std::function<std::function<void()>(Object*)> mKeep;
    std::function<void(const Object&, Object&)> mCopy;
};

// What is known of a class at run time.
struct ClassInfo {
    std::string_view name;
    const ClassInfo* parent = nullptr;
    Ref<Object> (*make)() = nullptr; // none when it can't be made without arguments
    std::vector<Field> fields;       // its own; those of its parents are found through them

    const Field* find(std::string_view field) const
    {
        for (const Field& each : fields)
            if (each.name() == field)
                return &each;
        return parent ? parent->find(field) : nullptr;
    }
    bool is(const ClassInfo& other) const { return this == &other || (parent && parent->is(other)); }
};

// A new object of the same class with the same fields. The class needs a list of its own, be it an empty one.
template <std::derived_from<Object> T>
Ref<T> copyOf(const T& object)
{
    const ClassInfo& info = object.classInfo();
    const Ref<Object> copy = info.make ? info.make() : nullptr;
    if (!std::dynamic_pointer_cast<T>(copy) || typeid(*copy) != typeid(object))
        throw std::logic_error(std::string(info.name) + " can't be copied, or has a subclass without a list of fields");
    for (const ClassInfo* each = &info; each; each = each->parent)
        for (const Field& field : each->fields)
            field.copy(object, *copy);
    return std::static_pointer_cast<T>(copy);
}

template <class T>
ClassInfo describe(std::string_view name, const ClassInfo& parent, std::vector<Field> fields)
{
    ClassInfo info{name, &parent, nullptr, std::move(fields)};
    if constexpr (std::is_default_constructible_v<T>)
        info.make = [] { return Ref<Object>(create<T>()); };
    return info;
}

#define HAS_FIELDS(type)            \
    static const ClassInfo& info(); \
    const ClassInfo& classInfo() const override { return info(); }
#define FIELDS(type, parent, ...)                                                                  \
    const ClassInfo& type::info()                                                                  \
    {                                                                                              \
        using Self = type;                                                                         \
        static const ClassInfo info = describe<Self>(#type, parent::info(), {__VA_ARGS__});        \
        return info;                                                                               \
    }
#define FIELD(name, ...) Field(#name, &Self::name __VA_OPT__(, ) __VA_ARGS__)

// Many fields without rules, by their names alone: FIELD_EACH(HEX_W, HEX_H, ...). Up to 340 at a time.
#define FIELD_EACH(...) FIELD_EXPAND_4(FIELD_NEXT(__VA_ARGS__))
#define FIELD_NEXT(name, ...) FIELD(name) __VA_OPT__(, FIELD_AGAIN FIELD_NOTHING()()(__VA_ARGS__))
#define FIELD_AGAIN() FIELD_NEXT
#define FIELD_NOTHING()

// The same with a rule for all of them: FIELD_EACH_WITH(Fixed{}, HEX_W, HEX_H, ...). One with commas needs a name.
#define FIELD_EACH_WITH(rule, ...) FIELD_EXPAND_4(FIELD_NEXT_WITH(rule, __VA_ARGS__))
#define FIELD_NEXT_WITH(rule, name, ...) \
    FIELD(name, rule) __VA_OPT__(, FIELD_AGAIN_WITH FIELD_NOTHING()()(rule, __VA_ARGS__))
#define FIELD_AGAIN_WITH() FIELD_NEXT_WITH

#define FIELD_EXPAND_4(...) FIELD_EXPAND_3(FIELD_EXPAND_3(FIELD_EXPAND_3(FIELD_EXPAND_3(__VA_ARGS__))))
#define FIELD_EXPAND_3(...) FIELD_EXPAND_2(FIELD_EXPAND_2(FIELD_EXPAND_2(FIELD_EXPAND_2(__VA_ARGS__))))
#define FIELD_EXPAND_2(...) FIELD_EXPAND_1(FIELD_EXPAND_1(FIELD_EXPAND_1(FIELD_EXPAND_1(__VA_ARGS__))))
#define FIELD_EXPAND_1(...) FIELD_EXPAND_0(FIELD_EXPAND_0(FIELD_EXPAND_0(FIELD_EXPAND_0(__VA_ARGS__))))
#define FIELD_EXPAND_0(...) __VA_ARGS__
