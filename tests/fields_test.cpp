/*
 * Reads JSON text into small types made for the purpose and writes it back. ENUM, FIELDS and
 * RECORDS tell the reader which names, members and classes exist, and FromText and ToText work
 * from these lists. The Reading decides what a wrong value does: it ends the reading with an error
 * that tells the place, or, for a save, is noted among the problems while the rest is kept.
 */
#include <gtest/gtest.h>

#include "engine/base/json_text.h"
#include "engine/base/records.h"

namespace {
// Without a value of its own a name counts on from the one before, so PLATINUM is 8. ALLOY is 0 |
// 7 = 7, a second name for GOLD, and LAST is 16.
ENUM(Metal, TIN, IRON, GOLD = 7, PLATINUM, LEAD = -3, ALLOY = (TIN | GOLD), LAST = (1 << 4))

struct Tool {
  float weight = 8;
  std::string owner = "none";
  FIELDS(weight, owner)
};
class Axe : public Tool {
  std::array<int, 3> edges{1, 2, 3};
  // The members of Tool come first in the text, then these. AS gives edges another key, so the
  // text has to say "egdes".
  FIELDS_OF(Tool, AS(edges, "egdes"), metals, bag, maker)

public:
  std::vector<Metal> metals;
  Dictionary<int> bag;
  std::optional<std::string> maker;
};
struct Workshop {
  Tool best;
  std::vector<Tool> tools;
  OrderedMap<int, Tool> shelves;
  OrderedMap<Metal, float> stock;
  FIELDS(best, tools, shelves, stock)
};

struct Order : Record {
  int count = 0;
  FIELDS(count)
};
struct RushOrder : Order {
  float hours = 1;
  FIELDS_OF(Order, hours)
};
// Lists the classes that "class" may name in the text; another name is an error.
RECORDS(Orders, Order, RushOrder)
struct Book {
  std::vector<std::unique_ptr<Order>> orders;
  FIELDS(orders)
};

// Turns the exception into its message so that it can be compared, and gives "no error" if the
// text was read.
template <class T>
std::string ErrorOf(const std::string& text, Reading reading = Reading::CONTENT) {
  try {
    FromText<T>(text, "file.json", reading);
    return "no error";
  } catch (const std::exception& error) {
    return error.what();
  }
}
}  // namespace

TEST(Enums, CountLikeTheCompiler) {
  EXPECT_EQ(int(Metal::PLATINUM), 8);
  EXPECT_EQ(NameOf(Metal::PLATINUM), "PLATINUM");
  EXPECT_EQ(ValueOf<Metal>("ALLOY"), Metal::GOLD);
  EXPECT_EQ(NameOf(Metal::LAST), "LAST");
  // GOLD and ALLOY share a number and still count as two names.
  EXPECT_EQ(NamesOf(Metal()).All().size(), 7u);
}

TEST(Fields, ReadAndWriteInTheirOrder) {
  const std::string text =
      R"({"weight":0.35,"owner":"Ada","egdes":[4,5,6],"metals":[7,1],"bag":{"z9":1,"a":2},"maker":null})";
  const Axe axe = FromText<Axe>(text);
  EXPECT_EQ(axe.weight, 0.35f);
  EXPECT_EQ(axe.metals, (std::vector{Metal::GOLD, Metal::IRON}));
  EXPECT_EQ(axe.maker, std::nullopt);
  // Comparing the whole text also checks the order: "z9" stays before "a", as it was read.
  EXPECT_EQ(ToText(axe), text);
}

TEST(Fields, MapsTakeNumbersAndNamesAsKeys) {
  const auto shop = FromText<Workshop>(R"({"shelves":{"10":{},"2":{"weight":1}},"stock":{"GOLD":2.5}})");
  // The map keeps the order of the text and does not sort, so 10 comes before 2.
  EXPECT_EQ(shop.shelves.begin()->first, 10);
  EXPECT_EQ(shop.shelves.at(2).weight, 1);
  EXPECT_EQ(shop.stock.at(Metal::GOLD), 2.5f);
  EXPECT_NE(ToText(shop).find(R"("stock":{"GOLD":2.5})"), std::string::npos);
}

TEST(Fields, ErrorsNameFileLineAndMember) {
  EXPECT_EQ(ErrorOf<Tool>("{\n \"wieght\": 3 }"), "file.json:2: wieght is not a member here");
  // Places in a list count from 0, so tools.1 is the second tool, and the line is that of the
  // wrong value and not of the tool's beginning.
  EXPECT_EQ(ErrorOf<Workshop>("{\"tools\": [\n  {\"owner\": \"a\"},\n  {\"owner\": \"b\",\n   \"weight\": \"much\"}]}"),
            "file.json:4: tools.1.weight needs a number");
  EXPECT_EQ(ErrorOf<Axe>("{ // a comment\n \"metals\": [\"TIN\",\n  \"WOOD\"]}"),
            "file.json:3: metals.1 is wrong: Metal has no WOOD");
  EXPECT_NE(ErrorOf<Tool>("{\n\"weight\": 1,,\n}").find("file.json:2:"), std::string::npos);
}

TEST(Fields, AnAnswerFailsWholeAndASaveKeepsWhatItCan) {
  const std::string text = R"({"best":{"weight":"much","owner":"Ada"},"tools":[{"weight":2},7,{"owner":null}],)"
                           R"("stock":{"GOLD":1,"MITHRIL":2},"newer":1})";
  EXPECT_EQ(ErrorOf<Workshop>(text, Reading::ANSWER), "file.json:1: best.weight needs a number");
  std::vector<std::string> problems;
  const auto shop = FromText<Workshop>(text, "save", Reading::SAVE, &problems);
  // The wrong weight leaves the default of 8, and the owner after it is still read.
  EXPECT_EQ(shop.best.weight, 8);
  EXPECT_EQ(shop.best.owner, "Ada");
  // The 7 is dropped as it is no object. The third tool stays, and its null owner is not counted
  // as a problem.
  EXPECT_EQ(shop.tools.size(), 2u);
  EXPECT_EQ(shop.tools.at(0).weight, 2);
  EXPECT_EQ(shop.stock.size(), 1u);
  EXPECT_EQ(problems, (std::vector<std::string>{"best.weight needs a number", "tools.1 needs { }",
                                                "stock.MITHRIL Metal has no MITHRIL", "newer is not a member here"}));
}

TEST(Records, AreOfTheClassTheyName) {
  const auto book = FromText<Book>(R"({"orders":[{"class":"RushOrder","count":2,"hours":3},{"class":"Order"}]})", "b",
                                   Reading::CONTENT);
  // The cast to a reference throws if the order was made as another class.
  EXPECT_EQ(dynamic_cast<RushOrder&>(*book.orders.at(0)).hours, 3);
  EXPECT_EQ(ErrorOf<Book>(R"({"orders":[{"class":"Nothing"}]})"), "file.json:1: orders.0 has an unknown class Nothing");
  // The member exists in RushOrder but not in the class that was named.
  EXPECT_EQ(ErrorOf<Book>(R"({"orders":[{"class":"Order","hours":1}]})"),
            "file.json:1: orders.0.hours is not a member here");
}
