#include "progression/units/evolve_popup.h"

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_picture.h"

namespace {
constexpr char kScreen[] = "ui_evolve";

class LEvolve : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTitle, before, after, arrow, textGrade, stats, btEvolve, btDone, effect)

  void OnCreate() override {
    btDone->clicked.Connect(*this, [this] { Close(); });
    for (const Ref<CellPicture>& card : {before, after})
      card->object.Get<Button>().clicked.Connect(*this, [this, isAfter = card == after] {
        const std::string& grade = isAfter ? evolution.gradeAfter : evolution.gradeBefore;
        UIManager::Instance()->ShowTooltips(evolution.name + "\n" + grade, TextAlign::CENTER);
      });
  }

  void Open(Evolution shown) {
    evolution = std::move(shown);
    btEvolve->Sell(evolution.place, evolution.requirement, [this] { Evolve(); });
    textTitle->text = Localize("Evolution");
    textGrade->text = evolution.gradeAfter;
    before->Show(evolution.before);
    after->Show(evolution.after);
    stats->Show<StatRow>(evolution.stats);
    ShowDone(false);
    btEvolve->Refresh();
  }

private:
  Ref<Text> textTitle, textGrade;
  Ref<CellPicture> before, after;
  Ref<Object> arrow;
  Ref<Cells> stats;
  Ref<UpgradeButton> btEvolve;
  Ref<Button> btDone;
  Ref<Particles> effect;
  Evolution evolution;

  void Evolve() {
    evolution.evolve();
    textTitle->text = Localize("Evolved!");
    for (ShownStat& stat : evolution.stats) stat = {stat.name, stat.next};
    stats->Show<StatRow>(evolution.stats);
    ShowDone(true);
    effect->Play();
    after->object.Get<Clips>().Play("pop");
    PlayWidgetSound(AudioTag::SFX_EVOLVE_SUCCESS);
    TutorialController::Next();
  }

  void ShowDone(bool on) {
    constexpr float kSide = 150;
    btEvolve->object.SetShown(!on);
    btDone->object.SetShown(on);
    arrow->SetShown(!on);
    before->object.SetShown(!on);
    after->object.position.x = on ? 0 : kSide;
  }
};
COMPONENT(LEvolve)
}  // namespace

void OpenEvolvePopup(Evolution evolution) {
  OpenUI<LEvolve>(kScreen, [evolution = std::move(evolution)](LEvolve& popup) { popup.Open(evolution); });
}
