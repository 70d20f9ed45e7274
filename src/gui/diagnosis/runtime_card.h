#pragma once

#include <QGroupBox>
#include <QLabel>

#include "features/diagnosis/diagnosis_cards.h"

namespace corvane {

class StatusLine;

class RuntimeCardWidget : public QGroupBox, public RuntimeCard {
 public:
  explicit RuntimeCardWidget(InputBackend backend);

  void update_runtime_diagnostic_status(std::string text) override;
  void update_runtime_diagnostic_details(std::string text) override;
  void update_backend_type(InputBackend backend) override;
  void set_runtime_repair_running(bool running) override;

 private:
  QLabel* purpose_;
  StatusLine* status_;
  QLabel* details_;
};

}  // namespace corvane
