/*
 * Reads and writes reflected types as JSON and checks values, messages and exact text. The recipe
 * type gathers the cases that need care: a polymorphic list, a map with enum keys, optionals, and
 * variants told apart by the kind of value or by field names. Reading is strict by default, and
 * lenient for text marked as coming from outside.
 */
#include "engine/assets/Json.h"

#include <gtest/gtest.h>

#include <map>
#include <optional>
#include <set>
#include <variant>

namespace Kitchen {

using namespace Engine;

enum class Heat { Low, High };
ENUM_NAMES(Heat, Low, High)

struct Step {
    // An abstract base: a list of steps can only be filled by naming a derived type under "Class".
    virtual ~Step() = default;
    virtual int Minutes() const = 0;
};
REFLECT(Step)
struct Boil : Step {
    int Time = 5;
    // The member hides the enum of the same name, so the type has to be written with its
    // namespace.
    Kitchen::Heat Heat = Kitchen::Heat::Low;
    int Minutes() const override { return Time; }
};
REFLECT_DERIVED(Boil, Step, Time, Heat)

struct Spoons {
    Heat Stir = Heat::Low;
};
REFLECT(Spoons, Stir)
struct Grams {
    int Weight = 0;
};
REFLECT(Grams, Weight)

struct Recipe {
    std::string Name;
    int Guests = 4;
    Float2 Pan;
    Color Sauce;
    std::vector<std::shared_ptr<Step>> Steps;
    std::map<Heat, float> Prices;
    std::optional<Grams> Salt, Sugar;
    // The two structs have no field in common, so one field name is enough to choose between them.
    std::vector<std::variant<int, std::string, Grams, Spoons>> Amounts;
};
REFLECT(Recipe, Name, Guests, Pan, Sauce, Steps, Prices, Salt, Sugar, Amounts)

} // namespace Kitchen

using namespace Kitchen;

TEST(Json, ReadsWhatItsTypeDeclaresAndKeepsDefaults) {
    // Guests and the step's Time are left out and keep 4 and 5. The // comment is allowed, and a
    // colour without alpha is opaque.
    const auto recipe = FromJson<Recipe>(R"({
        "Name": "Soup \"Élan\"",  // for cold days
        "Pan": [12, -0.5], "Sauce": "#FF0000",
        "Steps": [{"Class": "Boil", "Heat": "High"}, null],
        "Prices": {"High": 2.5},
        "Sugar": {},
        "Amounts": [7, "a pinch", {"Weight": 3}, {"Stir": "High"}]
    })");
    EXPECT_EQ(recipe.Name, "Soup \"Élan\"");
    EXPECT_EQ(recipe.Guests, 4);
    EXPECT_EQ(recipe.Pan, (Float2{12, -0.5f}));
    EXPECT_EQ(recipe.Sauce, (Color{1, 0, 0, 1}));
    ASSERT_EQ(recipe.Steps.size(), 2u);
    EXPECT_EQ(dynamic_cast<Boil&>(*recipe.Steps[0]).Heat, Heat::High);
    EXPECT_EQ(recipe.Steps[0]->Minutes(), 5);
    EXPECT_FALSE(recipe.Steps[1]);
    EXPECT_EQ(recipe.Prices.at(Heat::High), 2.5f);
    EXPECT_FALSE(recipe.Salt);
    // An empty object still makes an optional hold a value, with its defaults; Salt isn't
    // mentioned and holds none.
    EXPECT_TRUE(recipe.Sugar);
    ASSERT_EQ(recipe.Amounts.size(), 4u);
    EXPECT_EQ(std::get<int>(recipe.Amounts[0]), 7);
    EXPECT_EQ(std::get<Grams>(recipe.Amounts[2]).Weight, 3);
    EXPECT_EQ(std::get<Spoons>(recipe.Amounts[3]).Stir, Heat::High);
}

TEST(Json, SaysWhatIsWrongAndWhere) {
    const struct {
        const char *Text, *Message;
    } cases[] = {
        {"{\n\"Guets\": 1}", "line 2: Recipe has no field Guets"},
        {"{\"Guests\": 1,\n \"Prices\": {\"Hot\": 1}}", "line 2: \"Hot\" is no Heat"},
        {"{\"Steps\": [{\"Class\": \"Grams\"}]}", "line 1: Grams is no Step"},
        {"{\"Steps\": [{}]}", "line 1: expected \"Class\" and a kind of Step"},
        {"{\"Pan\": [1]}", "line 1: expected 2 numbers"},
        {"{\"Guests\": \"4\"}", "line 1: expected a number or true or false"},
        {"{\"Amounts\": [{\"Weight\":\n \"x\"}]}", "line 2: expected a number or true or false"},
        {"{\"Name\": \"soup", "line 1: a text has no end"},
        {"{\"Guests\": 1", "line 1: expected }"},
        {"{} {}", "line 1: there is more text behind the end"},
    };
    for (const auto& [text, message] : cases) {
        try {
            FromJson<Recipe>(text);
            // Reached only if the text was accepted, which would otherwise pass unnoticed.
            ADD_FAILURE() << text;
        } catch (const std::exception& mistake) {
            EXPECT_STREQ(mistake.what(), message);
        }
    }
}

TEST(Json, ReadsWhatItWrites) {
    // Must be exactly what the writer produces: fields in the order of REFLECT, no spaces, null
    // for an empty optional. The class is written with its namespace, though reading also takes
    // the bare name.
    const std::string text = R"({"Name":"\"Stew\"\n\u0001é","Guests":2,"Pan":[0.1,-3],"Sauce":[0,0,0,1],)"
                             R"("Steps":[{"Class":"Kitchen.Boil","Time":9,"Heat":"High"},null],"Prices":{"Low":1e+30},)"
                             R"("Salt":null,"Sugar":{"Weight":0},"Amounts":[7,"a pinch",{"Stir":"High"}]})";
    EXPECT_EQ(ToJson(FromJson<Recipe>(text)), text);

    // Keys that are no text are written as one, here "-1,2", and an int8_t is a number and not a
    // character. The map needs its own order, given by the lambda's type.
    std::map<Int2, std::vector<int8_t>, decltype([](Int2 a, Int2 b) { return a.X < b.X; })> map{{{-1, 2}, {-3}}};
    EXPECT_EQ(ToJson(map), R"({"-1,2":[-3]})");
    EXPECT_EQ(FromJson<decltype(map)>(ToJson(map)), map);
    const std::set set{-1, 2};
    EXPECT_EQ(ToJson(set), "[-1,2]");
    EXPECT_EQ(FromJson<std::set<int>>(ToJson(set)), set);
}

TEST(Json, TakesWhatOthersWrite) {
    // The same slips fail when the origin isn't named: a text for a number, or an unknown field
    // such as Price. Here the field is skipped with all it contains, and null is accepted for Pan
    // and Weight.
    const auto recipe = FromJson<Recipe>(
        R"({"Name": 12, "Guests": "3", "Price": [{"Cents": 5}], "Pan": null, "Salt": {"Weight": null},
            "Amounts": [{"Weight": 2}]})",
        JsonOrigin::Outside);
    EXPECT_EQ(recipe.Name, "12");
    EXPECT_EQ(recipe.Guests, 3);
    EXPECT_TRUE(recipe.Salt);
    EXPECT_EQ(std::get<Grams>(recipe.Amounts[0]).Weight, 2);
    EXPECT_EQ(FromJson<std::string>(R"("\u4e2d\ud83d\ude00\/")"), "中😀/");
}
