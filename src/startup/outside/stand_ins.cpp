/*
 * Plays the outside services on the device, so that the game can run its usual paths for login,
 * ads, translation and purchases. UseStandIns registers one object per service, and nearly all of
 * their requests go to StandInAnswer::Ask, whose word is then turned into the result that the
 * interface expects. The account and the marketplace share one Store, which carries the account
 * code, undecided purchases and confirmed ones over to the next start. A purchase moves through
 * that store from pending to confirmed and leaves it with Finish. Begin of the social network must
 * have been answered before it gives out a token.
 */
#include "startup/outside/stand_ins.h"

#include <algorithm>
#include <random>
#include <set>

#include "core/localize_manager.h"
#include "core/master_info.h"
#include "data/game_data.h"
#include "data/goods/offer_data.h"
#include "data/records/package_data.h"
#include "data/records/selective_package.h"
#include "data/user_data.h"
#include "engine/platform/store.h"
#include "engine/play/service_answers.h"
#include "startup/net/db_service.h"
#include "startup/outside/account_code.h"
#include "startup/outside/ad_network.h"
#include "startup/outside/chat_store.h"
#include "startup/outside/fb_controller.h"
#include "startup/outside/marketplace.h"
#include "startup/outside/profile_pictures.h"
#include "startup/outside/social_login.h"
#include "startup/outside/stand_in_answer.h"
#include "startup/outside/translator.h"

namespace {
using Memory = std::shared_ptr<Store>;

// Instead of a network that knows him, each player has a code. Who is named here always has the same.
class SocialStandIn : public SocialLogin {
public:
  SocialStandIn(Memory itsMemory, std::string itsName) : memory(std::move(itsMemory)), name(std::move(itsName)) {
    const std::string old = memory->Text(kOldId);  // of older versions
    if (old.empty()) return;
    // The old id is turned into a code and then removed. If it stayed, each start would write its
    // code again, over that of a later login.
    const SaveTogether together(*memory);
    memory->Set(kCode, AccountCodeOf(old));
    memory->Delete(kOldId);
  }

  void Begin(std::function<void()> done) override {
    StandInAnswer::Ask("social.start", "", [this, done](auto&) {
      // Set before done, so that the token can already be read inside it.
      hasBegun = true;
      done();
    });
  }
  bool HasBegun() const override { return hasBegun; }

  // The expiry is counted from the moment of the call, so a token read here is always 60 days from
  // its end. The permissions are those granted since this object was made; they aren't stored.
  std::optional<SocialToken> Token() const override {
    const std::string code = memory->Text(kCode);
    if (!hasBegun || code.empty()) return {};
    return SocialToken{code, PlayerOfCode(code), MasterInfo::GetCurrentDateTime().AddDays(60), permissions};
  }
  bool IsKnownEverywhere() const override { return !IsAlone(); }
  std::string Code() const override { return IsAlone() ? "" : GetTokenFb(); }
  // Kept only until the next LogIn, which takes this code before any other.
  void ComeBackWith(const std::string& code) override { known = code; }
  void LogIn(const std::string& permission, std::function<void(Result)> answer) override {
    // The code and the number of logouts are fixed when the question is asked. If the player logs
    // out while it is open, the count goes from 0 to 1, say, and even an "ok" is reported as
    // REFUSED and stores nothing.
    const auto take = [=, this, code = NextCode(), logouts = countLogout](const std::string& said) {
      const bool isIn = said == "ok" && logouts == countLogout;
      if (isIn) {
        memory->Set(kCode, code);
        permissions.push_back(permission);
      }
      answer(isIn ? Result::LOGGED_IN : Result::REFUSED);
    };
    StandInAnswer::Ask("social.login", "", take);
  }
  void LogOut() override {
    ++countLogout;
    memory->Delete(kCode);
  }
  void RenewToken(std::function<void(bool)> answer) override {
    StandInAnswer::Ask("social.token", "", [answer](const std::string& said) { answer(said == "ok"); });
  }
  void Graph(const HttpRequest& request, AnswerCallback answer) override {
    StandInAnswer::Ask("social.graph", "", [=, this](const std::string& said) {
      // The default answer, without a status or body set here, stands for the failure.
      if (said != "ok") return answer({});
      answer({.status = WebStatus::SUCCESS, .body = GraphBody(request.address), .isSecret = true});
    });
  }
  void Share(const SharedLink& link, DoneCallback answer) override {
    StandInAnswer::Ask("social.share", link.address, [answer](const std::string& said) { answer(said == "ok"); });
  }
  void Invite(const std::string& message, const std::vector<std::string>& userIds, const std::string&,
              std::function<void(int)> answer) override {
    // It uses the service for sharing, so one script rules both. It is all or nothing: with three
    // ids, "ok" reports 3 and any other word 0.
    StandInAnswer::Ask("social.share", message, [answer, count = int(userIds.size())](const std::string& said) {
      answer(said == "ok" ? count : 0);
    });
  }

private:
  static constexpr const char *kCode = "account_code", *kOldId = "social_user";
  Memory memory;
  std::string name, known;
  bool hasBegun = false;
  int countLogout = 0;
  std::vector<std::string> permissions;

  // With the game server inside his own game.
  bool IsAlone() const {
    // A player without a name, or one whose server isn't kOwnServer, counts as a guest. With a
    // player present, a named one on his own server, or with no server object yet, is alone. The
    // script "device" makes anyone alone, guests too.
    const Ref<DBService> server = DBService::Instance();
    const bool isServersGuest = name.empty() || (server && server->doMain != DBService::kOwnServer);
    return ServiceAnswer("social.reach") == "device" || (StandInAnswer::hasPlayer && !isServersGuest);
  }
  // The first source that has a code wins: one handed over by ComeBackWith, which is used up here,
  // then the stored one, then one made from the name or a new one. Taking a new one before looking
  // at the store would change his account when he only grants another permission.
  std::string NextCode() {
    if (!known.empty()) return std::exchange(known, "");
    // Has is asked first, so the branch depends on the entry being there and not on its text.
    if (memory->Has(kCode)) return memory->Text(kCode);  // he is logged in, and allows more
    return IsAlone() || !StandInAnswer::hasPlayer ? AccountCodeOf(name) : NewAccountCode();
  }
  std::string GraphBody(const std::string& path) const {
    // The question mark matters: "/me?fields=id" asks for himself, while "/me/friends?..." falls
    // through to the empty list.
    if (path.starts_with("/me?")) return ToText(FbUserInfo{.id = Token().value_or(SocialToken()).userId});
    return R"({"data":[]})";  // he has no friends there, and no post
  }
};

// Everybody has an animal, always the same.
class PicturesStandIn : public ProfilePictures {
  void Get(const std::string& playerId, std::function<void(const std::string& sprite)> answer) override {
    static constexpr const char* animals[] = {"🦊", "🐻", "🐺", "🦉", "🐗", "🦌", "🐸", "🐱"};
    // The picture follows from the id alone, so nothing has to be stored. For "ab" the sum is 97 *
    // 31 + 98 = 3105, and 3105 % 8 = 1 picks the bear. An empty id gives 0, the fox. The sum is
    // unsigned, so a long id wraps around in a defined way, and the cast keeps bytes above 127
    // from counting as negative on some platforms. Changing the order or number of the animals
    // gives players other pictures.
    unsigned sum = 0;
    for (const char sign : playerId) sum = sum * 31 + static_cast<unsigned char>(sign);
    const std::string sprite = std::string("icon/glyph?g=") + animals[sum % std::size(animals)] + "&w=64";
    StandInAnswer::Ask("social.picture", "", [=](const std::string& said) { answer(said == "ok" ? sprite : ""); });
  }
};

// It knows no language, and says so.
class TranslatorStandIn : public Translator {
  void Translate(const std::string& text, const std::string& languageCode,
                 std::function<void(const std::string&)> answer) override {
    StandInAnswer::Ask("translation", "", [=](const std::string& said) {
      // The text itself comes back unchanged behind the mark: "Hello" for "de" becomes "[Test
      // translation, de] Hello", where the mark has no translation of its own.
      answer(said == "ok" ? Format("[{0}, {1}] {2}", Localize("Test translation"), languageCode, text) : "");
    });
  }
};

class ConsentStandIn : public AdConsent {
  // Here it is always required, so both ways put the same question.
  void AskIfRequired(std::function<void()> done) override { Ask(done); }
  void Ask(std::function<void()> done) override {
    StandInAnswer::Ask("consent", "", [done](auto&) { done(); });
  }
};

class AdsStandIn : public AdNetwork {
public:
  void Begin(const std::string&, Listener hears, std::function<void()> done) override {
    // Stored before the answer is asked for, as Load and Show call it without testing whether
    // there is one.
    listener = std::move(hears);
    StandInAnswer::Ask("ads.start", "", [done](auto&) { done(); });
  }
  void Load(AdFormat format, const std::string&) override {
    // No event follows in this case; a caller that waits for LOADED must ask IsReady first.
    if (IsReady(format)) return;
    StandInAnswer::Ask("ads.load", "", [this, format](const std::string& said) {
      // Entered before the event is sent, so a listener that reacts to LOADED at once finds the ad
      // ready.
      if (said == "ok") ready.insert(format);
      listener({said == "ok" ? AdEvent::LOADED : AdEvent::LOAD_FAILED, format});
    });
  }
  bool IsReady(AdFormat format) const override { return ready.contains(format); }
  void Show(AdFormat format, const std::string& placement) override {
    // One loading serves one showing. The ad is used up even if the answer is "failed", and must
    // be loaded again.
    ready.erase(format);
    const char* service = format == AdFormat::REWARDED ? "ads.rewarded" : "ads.interstitial";
    // A finished rewarded ad sends REVENUE_PAID, REWARD_EARNED and HIDDEN, in this order, so the
    // reward is known before the ad closes. A skipped one sends the first and the last, and a
    // failed one only DISPLAY_FAILED.
    StandInAnswer::Ask(service, placement, [this, format](const std::string& said) {
      if (said == "failed") return listener({AdEvent::DISPLAY_FAILED, format});
      listener({.kind = AdEvent::REVENUE_PAID, .format = format, .network = "stand-in", .dollars = 0.01});
      if (said == "finished" && format == AdFormat::REWARDED) listener({AdEvent::REWARD_EARNED, format});
      listener({AdEvent::HIDDEN, format});
    });
  }

private:
  Listener listener;
  std::set<AdFormat> ready;
};

// What the shop calls it, where it has a name of its own.
std::string NameOfProduct(const std::string& product) {
  const StaticGameData& tables = GameData::staticData;
  for (const OfferPackageData& offer : *tables.offerPackages)
    if (offer.product == product) return Localize(offer.displayName);
  for (const SubscriptionData& pack : *tables.subscriptions)
    if (pack.product == product) return Localize(pack.displayName);
  for (const SelectivePackageData& package : *tables.selectivePackages)
    if (package.product == product) return Localize(package.displayName);
  for (const PackageSaleData& step : *tables.packageSteps)
    if (step.product == product) return Localize("Step {0}", step.id);
  const auto call = [](const RewardData& sold) { return Format("{0} x{1:n0}", sold.GetName(), sold.quantity); };
  if (const MoneyPackData* pack = tables.moneyPacks->Find(product)) return call({pack->type, pack->quantity});
  const ItemProductData* items = tables.itemProducts->Find(product);
  // Only the first reward names the product, and at throws if there is none.
  return items ? call(items->rewards.at(0)) : "";
}

class MarketplaceStandIn : public Marketplace {
public:
  explicit MarketplaceStandIn(Memory memory) : memory(std::move(memory)) {}

  void Initialize(const std::map<std::string, float>& pricesUSD) override {
    // The prices must be in place before the loop below, because Buy looks them up for the dialog.
    for (const auto& [product, price] : pricesUSD) products[product] = {Format("${0}", price), price, "USD"};
    // Each entry holds the product as its text, so the purchase can be asked for again without
    // taking the key apart. Whoever began it is gone since the last start, hence the empty
    // callback; a success is found through Confirmed.
    for (const std::string& key : memory->Keys(kPending)) Buy(memory->Text(key), [](bool) {});  // still undecided
  }
  // An empty price list leaves the shop closed, as does the script "never".
  bool IsInitialized() const override { return !products.empty() && ServiceAnswer("store.start") != "never"; }
  const StoreProduct* Find(const std::string& product) const override {
    return products.contains(product) ? &products.at(product) : nullptr;
  }

  void Buy(const std::string& product, std::function<void(bool)> answer) override {
    // Written before the question, so that a purchase is still known if the game ends before the
    // answer. IsPending reads the same entry.
    memory->Set(kPending + product, product);
    const std::string price = Find(product) ? Find(product)->localizedPriceString : "";
    const auto decide = [=, this, alive = std::weak_ptr(alive)](const std::string& said) {
      // This must come before any use of the object, which may be gone by now. The pending entry
      // then stays for the next Initialize.
      if (alive.expired()) return;
      {
        // Both changes belong together: with only the first the purchase would be lost, with only
        // the second it would be asked for again at the next start. The block ends before answer
        // is called, so the callback runs after the grouped change.
        const SaveTogether together(*memory);
        memory->Delete(kPending + product);
        if (said == "ok") Confirm(product);
      }
      answer(said == "ok");
    };
    const std::string name = NameOfProduct(product);
    StandInAnswer::Ask("store.buy", name.empty() ? price : name + "\n" + price, decide);
  }
  bool IsPending(const std::string& product) const override { return memory->Has(kPending + product); }
  void Restore(std::function<void(bool)> answer) override {
    StandInAnswer::Ask("store.restore", "", [answer](const std::string& said) { answer(said == "ok"); });
  }
  // Reading may also add to the list, as a redeemed code is turned into a purchase first. A
  // purchase is returned at each call until Finish is called with its transaction.
  std::vector<ConfirmedPurchase> Confirmed() const override {
    TakeCode();
    return Purchases();
  }
  void Finish(const std::string& transaction) override {
    std::vector<ConfirmedPurchase> purchases = Purchases();
    // An unknown transaction removes nothing, so finishing twice does no harm to the others.
    std::erase_if(purchases, [&](const ConfirmedPurchase& one) { return one.transaction == transaction; });
    memory->Set(kPurchases, ToText(purchases));
  }

private:
  static constexpr const char *kPurchases = "confirmed_purchases", *kCode = "redeemed_code", *kPending = "pending_";
  Memory memory;
  std::map<std::string, StoreProduct> products;
  std::shared_ptr<bool> alive = std::make_shared<bool>();  // a late answer finds none when the stand-ins have ended

  std::vector<ConfirmedPurchase> Purchases() const {
    // With nothing stored yet, "[]" is read as an empty list.
    return FromText<std::vector<ConfirmedPurchase>>(memory->Text(kPurchases, "[]"), kPurchases, Reading::SAVE);
  }
  void Confirm(const std::string& product) const {
    std::vector<ConfirmedPurchase> purchases = Purchases();
    purchases.push_back({"test-" + std::to_string(std::random_device()()), product});  // no other phone has the same
    memory->Set(kPurchases, ToText(purchases));
  }
  // A code that he redeems in the phone's store works once. The game has never asked for that product.
  void TakeCode() const {
    const std::string product = ServiceAnswer("store.code");
    // The script keeps saying the same product while Confirmed is called again and again.
    // Remembering it stops the second call from adding another purchase.
    if (product.empty() || product == memory->Text(kCode)) return;
    const SaveTogether together(*memory);
    memory->Set(kCode, product);
    Confirm(product);
  }
};
}  // namespace

void UseStandIns(const std::filesystem::path& folder, const std::string& person) {
  // One Store for both users of the folder. Each holds a share of it, so it lives as long as
  // either of them.
  const auto memory = std::make_shared<Store>(folder);
  SetService<SocialLogin>(std::make_unique<SocialStandIn>(memory, person));
  SetService<ProfilePictures>(std::make_unique<PicturesStandIn>());
  SetService<Translator>(std::make_unique<TranslatorStandIn>());
  SetService<ChatStore>(MakeChatStoreStandIn());
  SetService<AdConsent>(std::make_unique<ConsentStandIn>());
  SetService<AdNetwork>(std::make_unique<AdsStandIn>());
  SetService<Marketplace>(std::make_unique<MarketplaceStandIn>(memory));
}

// Takes back each service that UseStandIns sets; one added there needs its line here too.
void EndStandIns() {
  SetService<SocialLogin>(nullptr);
  SetService<ProfilePictures>(nullptr);
  SetService<Translator>(nullptr);
  SetService<ChatStore>(nullptr);
  SetService<AdConsent>(nullptr);
  SetService<AdNetwork>(nullptr);
  SetService<Marketplace>(nullptr);
}
