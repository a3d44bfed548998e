// Hundreds of rows of one height, made of the few objects that can be seen at a time. Stands beside a Scroll:
//   { "name": "ranking", "LongList": { "file": "cells/rank", "rowHeight": 110 }, "Scroll": { "size": [680, 800] } }
//   Ref<LongList> ranking;
//   ranking->Show<ElementRank>(*this, players.size(), [this](ElementRank& row, int i) { row.Load(players.at(i)); });
#pragma once
#include "engine/draw/visual.h"

class Scroll;

class LongList : public Visual {
public:
  std::string file;
  float rowHeight = 100;
  FIELDS_OF(Visual, file, rowHeight)

  // `load` fills a row whenever it comes into sight, as long as the owner lives.
  template <class Row>
  void Show(Component& owner, std::size_t count, std::function<void(Row&, int)> load) {
    Show(owner, int(count), [load = std::move(load)](Object& row, int index) { load(row.Get<Row>(), index); });
  }
  void SetCount(std::size_t value);  // loads all rows in sight anew
  void Reload() { SetCount(std::size_t(count)); }
  void JumpTo(int row);  // to the window's upper edge; the last ones end at its lower one
  void JumpToEnd() { JumpTo(count); }

  LongList() { catchesTaps = false; }
  void Draw(Pen&, const Place&) override {}
  Vec2 Size() const override;
  Vec2 Middle() const override { return {0, -Size().y / 2}; }
  void OnLateFrame() override;

private:
  using LoadRow = std::function<void(Object&, int)>;
  struct RowInSight {
    Ref<Object> object;
    int index = -1;  // none
  };
  int count = 0;
  Lease lease;  // of who loads
  LoadRow load;
  std::vector<RowInSight> rows;
  void Show(Component& owner, int count, LoadRow load);
  void Follow();
};
