/*
 * Checks how JSON models become objects and components. The fixture writes two small models: card,
 * with a title and three stars, and shop, which uses card twice and changes the second. Tests
 * build them with Instantiate and look at bound members, positions and the state that a hook saw,
 * or read the shared template without showing it. ErrorIn feeds in faulty models and returns the
 * message.
 */
#include "engine_fixture.h"

namespace {
struct Label : Component {
  std::string text;
  FIELDS(text)
};
COMPONENT(Label)

struct Card : Component {  // binds its own parts
  Ref<Label> title;
  std::vector<Ref<Object>> stars;
  int price = 1;
  FIELDS(title, stars, price)
};
COMPONENT(Card)

struct Stall : Component {
  Ref<Label> title;
  std::vector<Ref<Card>> cards;
  FIELDS(title, cards)
  Vec2 placeWhenCreated;
  // Not among FIELDS: this and the place above are filled by the hook, so an empty text tells that
  // OnCreate has not run.
  std::string titleWhenCreated;
  void OnCreate() override {
    placeWhenCreated = object.World();
    // Would fail on an unbound title, so members have to be bound before the hook runs.
    titleWhenCreated = title->text;
  }
};
COMPONENT(Stall)

class Models : public EngineTest {
protected:
  Models() {
    WriteContent("card", R"({ "name": "card", "at": [5, 5], "shown": false, "Card": { "price": 3 }, "children": [
      { "name": "title", "Label": { "text": "sword" } }, { "name": "stars", "repeat": 3, "at": [1, 0], "step": [2, 0] } ] })");
    WriteContent("shop", R"({ "name": "shop", "at": [7, 0], "Stall": {}, "children": [
      { "name": "title", "Label": { "text": "Shop" } },
      { "name": "cards", "use": "card" },
      { "name": "cards", "use": "card", "at": [0, 1], "shown": true, "Card": { "price": 9 },
        "parts": { "title": { "Label": { "text": "shield" } } } } ] })");
  }
  std::string ErrorIn(const std::string& text) {
    // Each text gets a file name of its own, so a template kept from an earlier one can't answer
    // in its place.
    static int files = 0;
    const std::string file = "bad" + std::to_string(++files);
    WriteContent(file, text);
    const std::string error = ErrorOf([&] { Object::Instantiate(file); });
    const std::string name = "content/" + file + ".json";
    // The file's own name is cut off and leaves line and message; an error about another file
    // comes back whole.
    return error.starts_with(name) ? error.substr(name.size()) : error;
  }
};
}  // namespace

TEST_F(Models, AreWholeAndInTheirPlaceWhenTheirHooksRun) {
  Object& street = Object::Create("street");
  street.position = {0, 2};
  const Stall& shop = Object::Instantiate("shop", &street).Get<Stall>();
  // The street's {0, 2} plus the shop's own {7, 0}: the parent was set before the hook.
  EXPECT_EQ(shop.placeWhenCreated, (Vec2{7, 2}));
  EXPECT_EQ(shop.titleWhenCreated, "Shop");
}

TEST_F(Models, BindMembersToThePartsOfTheirName) {
  const Stall& shop = Object::Instantiate("shop").Get<Stall>();
  ASSERT_EQ(shop.cards.size(), 2u);
  EXPECT_EQ(shop.cards[0]->title->text, "sword");  // each card is a scope of its own: no clash with the shop's title
  ASSERT_EQ(shop.cards[0]->stars.size(), 3u);
  // The first star is at x = 1 and each next one 2 further: 1, 3, 5.
  EXPECT_EQ(shop.cards[0]->stars[2]->position, (Vec2{5, 0}));
}

TEST_F(Models, MadeByUseHaveTheirOwnMembersOnTop) {
  const Stall& shop = Object::Instantiate("shop").Get<Stall>();
  const Card &plain = *shop.cards[0], &changed = *shop.cards[1];
  EXPECT_EQ(plain.price, 3);
  EXPECT_EQ(plain.object.position, (Vec2{5, 5}));
  EXPECT_FALSE(plain.object.Shown());
  EXPECT_EQ(changed.price, 9);
  EXPECT_EQ(changed.title->text, "shield");
  EXPECT_EQ(changed.object.position, (Vec2{0, 1}));
  EXPECT_TRUE(changed.object.Shown());
}

TEST_F(Models, MadeAheadAreForTheNextWhoWantsOne) {
  Object& made = MakeAhead("shop");
  EXPECT_FALSE(made.Shown());
  EXPECT_EQ(&Object::Instantiate("shop"), &made);
  EXPECT_TRUE(made.Shown());
  EXPECT_NE(&Object::Instantiate("shop"), &made);
  // One made ahead and destroyed must not be handed out; the next caller gets a new one.
  MakeAhead("shop").Destroy();
  EXPECT_TRUE(Object::Instantiate("shop").Shown());
}

TEST_F(Models, CanBeReadWithoutBeingShown) {
  const Stall& shop = ModelTemplate("shop").Get<Stall>();
  EXPECT_EQ(shop.cards[1]->price, 9);
  EXPECT_EQ(shop.titleWhenCreated, "");
  EXPECT_EQ(&ModelTemplate("shop"), &shop.object);
  EXPECT_EQ(FindShown<Stall>(), nullptr);
  LoadScene("none");
  // The scene is not read before the next frame, so this still comes in time. The template must
  // outlast the change of scene.
  ExpectError("content/scenes/none.json: no such file");
  Frames(1);
  EXPECT_EQ(&ModelTemplate("shop"), &shop.object);
}

TEST_F(Models, WithMistakesNameFileLineAndMember) {
  EXPECT_EQ(ErrorIn("{\n \"Card\": { \"prise\": 3 } }"), ":2: Card.prise is not a member here");
  EXPECT_EQ(ErrorIn("{\n \"Cart\": {} }"), ":2: Cart is no component class");
  EXPECT_EQ(ErrorIn("{ \"colour\": 1 }"), ":1: colour is not a member here");
  EXPECT_EQ(ErrorIn("{ \"children\": [ {},\n 7 ] }"), ":2: children.1 needs { }");
  EXPECT_EQ(ErrorIn("{ \"children\": [\n { \"repeat\": \"2\" } ] }"), ":2: children.0.repeat needs a whole number");
  EXPECT_EQ(ErrorIn("{ \"use\": \"card\",\n \"parts\": { \"tittle\": {} } }"), ":2: parts.tittle is no part of card");
  EXPECT_EQ(ErrorIn("{ \"use\": \"nothing\" }"), "content/nothing.json: no such file");
  EXPECT_EQ(ErrorIn("{\n \"Card\": {} }"), ":2: Card needs an object named title");
  EXPECT_EQ(ErrorIn("{\n \"Card\": {}, \"children\": [ { \"name\": \"title\" } ] }"),
            ":2: Card needs a Label on title");
  WriteContent("loop", R"({ "children": [ { "use": "loop" } ] })");
  EXPECT_EQ(ErrorOf([] { Object::Instantiate("loop"); }), "content/loop.json contains itself");
  // None of the failed cards above may stay behind in the scene.
  EXPECT_EQ(FindShown<Card>(), nullptr);
}
