#pragma once

#include <map>
#include <string>
#include <vector>

#include "screen/line_selection.h"
#include "screen/ocr_line.h"

namespace corvane {

// What each subregion of the UI says. Neither names nor texts are empty.
using UiTexts = std::map<std::string, std::string>;

// From lines that are tagged with their subregion; one without a readable line is left out.
UiTexts texts_by_subregion(const std::vector<OcrLine>& lines, const LineFilter& filter);
// New texts replace the old ones; a subregion that wasn't read again keeps its text.
void update_texts(UiTexts& known, const UiTexts& read);

// Both in the order in which subregions are marked, others after them by name.
std::string ui_summary(const UiTexts& texts);  // "HPbar=120/150 | MPbar=50/60"; "-" for none
std::string ui_text(const UiTexts& texts);     // "120/150 | 50/60"

}  // namespace corvane
