#include "screen/text_engine_settings.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "tests/support/captured_log.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

ConfigManager settings_of(const std::string& ocr) {
  const testing_support::TempFolder folder;
  return ConfigManager(folder.write("settings.yaml", "screen_info:\n  ocr:\n    x: 1\n" + ocr));
}

TEST(EngineParameters, KnownRecognitionSettingsReplaceHandedThroughOnes) {
  const ConfigManager settings = settings_of(
      "    rapidocr_params: {' a ': 1, '  ': 2, Rec.lang_type: xx}\n"
      "    rec_lang_type: ' EN '\n"
      "    rec_model_type: Mobile\n");
  EXPECT_THAT(read_engine_parameters(settings),
              ElementsAre(Pair("Rec.lang_type", "en"), Pair("Rec.model_type", "mobile"), Pair("a", "1")));
  EXPECT_THAT(read_engine_parameters(settings, {.language = "", .model = "", .version = {}}),
              ElementsAre(Pair("Rec.lang_type", "xx"), Pair("a", "1")));
}

TEST(EngineParameters, UnknownOnesAreLoggedAndLeftOut) {
  const testing_support::CapturedLog log;
  const ConfigManager settings = settings_of("    rec_lang_type: klingon\n    rec_model_type: mobile\n");
  EXPECT_THAT(read_engine_parameters(settings), ElementsAre(Pair("Rec.model_type", "mobile")));
  EXPECT_THAT(log.messages(),
              ElementsAre("screen_info OCR 語系設定無效 rec_lang_type=klingon，改用 RapidOCR 預設語系"));
  EXPECT_THAT(read_engine_parameters(settings_of("")), IsEmpty());
}

TEST(TextEngineStart, TellsWhyThereIsNone) {
  const testing_support::CapturedLog log;
  const OpenedTextEngine opened = open_text_engine(settings_of(""), {}, {"/no/first.so", "/no/second.so"});
  EXPECT_EQ(opened.engine, nullptr);
  EXPECT_THAT(opened.error,
              testing::AllOf(HasSubstr("/no/first.so"), HasSubstr(" | "), HasSubstr("/no/second.so")));
  EXPECT_THAT(log.messages(),
              ElementsAre(HasSubstr("rapidocr import 路徑 1 失敗: "), HasSubstr("路徑 2 失敗: ")));
}

TEST(TextEngineStart, LoadsNothingFromTheFolderThatThePlayerHappensToBeIn) {
  const testing_support::CapturedLog log;
  const testing_support::TempFolder downloads;
  downloads.write("stray.so", "no library");
  const auto before = std::filesystem::current_path();
  std::filesystem::current_path(downloads.path());
  const FoundVision found = find_vision({"stray.so"});
  std::filesystem::current_path(before);
  EXPECT_THAT(found.error, HasSubstr("cannot open shared object file")) << "it was found there";
}

TEST(TextEngineStart, SaysWhatHelpsAgainstAFailure) {
  const std::pair<const char*, const char*> cases[] = {
      {"  ", "初始化錯誤：未知原因"},
      {" Boom ", "初始化錯誤：Boom"},
      {"language data not found: chi_tra",
       "請安裝套件 tesseract-ocr-chi-tra（language data not found: chi_tra）"},
      {"libopencv_imgproc.so.406: cannot open shared object file | corvane_vision.so: cannot open shared "
       "object file",
       "請安裝套件 libopencv-imgproc406（libopencv_imgproc.so.406: cannot open shared object file | "
       "corvane_vision.so: cannot open shared object file）"},
      {"/opt/corvane_vision.so: cannot open shared object file",
       "程式檔案不完整，請重新安裝 Corvane（/opt/corvane_vision.so: cannot open shared object file）"},
  };
  for (const auto& [error, expected] : cases) EXPECT_EQ(describe_engine_failure(error), expected);
}

}  // namespace
}  // namespace corvane
