#include "gui/maps/map_download.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QTimer>

#include "tests/gui/maps/local_map_service.h"
#include "tests/gui/player.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using testing_support::answer;
using testing_support::eventually;
using testing_support::LocalMapService;
using testing_support::picture_answer;
using testing_support::settle;
using testing_support::TempFolder;

constexpr const char* PAGE =
    "HTTP/1.1 200 OK\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: 6\r\n";

struct MapDownloadTest : testing::Test {
  std::unique_ptr<MapDownload> download(const LocalMapService& server) {
    return download(MapService{.address = server.address()});
  }
  std::unique_ptr<MapDownload> download(const MapService& service) {
    return std::make_unique<MapDownload>(
        service, GameMap{"地圖", "a_b-1", "map.png"}, file,
        MapDownload::Listener{
            .progress = [this](qint64 received, qint64 total) { progress.emplace_back(received, total); },
            .done =
                [this](const std::optional<std::string>& failure) { done.push_back(failure.value_or("")); },
        });
  }
  // What the player reads in the end; empty after a success.
  std::string outcome(const MapService& service) {
    const auto running = download(service);
    EXPECT_TRUE(eventually([&] { return !done.empty(); }, 20000));
    settle();
    EXPECT_EQ(done.size(), 1U);
    return done.empty() ? "still running" : done.front();
  }

  int argument_count = 0;
  QCoreApplication application{argument_count, nullptr};
  const TempFolder folder;
  std::filesystem::path file = folder.path() / "map.png";
  std::vector<std::pair<qint64, qint64>> progress;
  std::vector<std::string> done;
};

TEST_F(MapDownloadTest, ReplacesTheMapOnceTheNewOneIsComplete) {
  folder.write("map.png", "old");
  QTcpSocket* line = nullptr;
  LocalMapService server({[&](QTcpSocket& asked) {
    asked.write("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nnew");
    line = &asked;
  }});
  const auto running = download(server);
  ASSERT_TRUE(eventually([&] { return !progress.empty(); }));
  EXPECT_EQ(folder.read("map.png"), "old");
  EXPECT_EQ(folder.read("map.png.tmp"), "new");
  line->write("map");
  ASSERT_TRUE(eventually([&] { return !done.empty(); }));
  EXPECT_EQ(done.front(), "");
  EXPECT_EQ(folder.read("map.png"), "newmap");
  EXPECT_EQ(folder.file_count(), 1U);
  EXPECT_THAT(progress, testing::ElementsAre(std::pair(3, 6), std::pair(6, 6)));
  EXPECT_THAT(server.requests.at(0), StartsWith("GET /uc?id=a_b-1&export=download HTTP"));
}

TEST_F(MapDownloadTest, ConfirmsWhenTheServiceAsksByItsCookie) {
  LocalMapService server({
      answer(std::string(PAGE) +
             "Set-Cookie: other=1\r\nSet-Cookie: x_download_warning_2=t7-Q; Path=/\r\n\r\n<html>"),
      answer(picture_answer("map")),
  });
  EXPECT_EQ(outcome({.address = server.address()}), "");
  EXPECT_EQ(folder.read("map.png"), "map");
  ASSERT_EQ(server.requests.size(), 2U);
  EXPECT_THAT(server.requests[1], AllOf(StartsWith("GET /uc?id=a_b-1&export=download&confirm=t7-Q HTTP"),
                                        Not(HasSubstr("Cookie"))));
}

TEST_F(MapDownloadTest, AFailureIsToldAndLeavesTheOldMapAlone) {
  const std::string confirm =
      "HTTP/1.1 200 OK\r\nSet-Cookie: download_warning=1\r\nContent-Length: 0\r\n\r\n";
  const struct {
    std::vector<LocalMapService::Answer> answers;
    const char* outcome;
  } cases[] = {
      {{answer("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone")}, "下載失敗：HTTP 404"},
      {{answer("HTTP/1.1 204 No Content\r\n\r\n")}, "下載失敗：HTTP 204"},
      {{answer(confirm), answer("HTTP/1.1 500 Error\r\nContent-Length: 0\r\n\r\n")},
       "下載失敗（確認後）：HTTP 500"},
      {{answer(std::string(PAGE) + "\r\n<html>")}, "下載失敗：伺服器回傳的不是地圖圖片"},
      {{answer(std::string(PAGE) + "Set-Cookie: download_warning=\r\n\r\n<html>")},
       "下載失敗：伺服器回傳的不是地圖圖片"},
      {{answer(picture_answer(""))}, "下載失敗：伺服器回傳的不是地圖圖片"},
      {{answer("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nhalf")}, "下載失敗：連線中斷"},
      {{answer("")}, "下載失敗：連線中斷"},
      {{[](QTcpSocket& line) { line.write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nstill"); }},
       "下載失敗：連線逾時"},
  };
  folder.write("map.png", "old");
  for (const auto& test : cases) {
    SCOPED_TRACE(test.outcome);
    done.clear();
    folder.write("map.png.tmp", "left by a program that was killed");
    const LocalMapService server(test.answers);
    EXPECT_EQ(outcome({.address = server.address(), .patience = std::chrono::seconds(2)}), test.outcome);
    EXPECT_EQ(folder.read("map.png"), "old");
    EXPECT_EQ(folder.file_count(), 1U);
  }
}

TEST_F(MapDownloadTest, TellsThatTheServiceIsGone) {
  const std::string address = LocalMapService({}).address();
  EXPECT_EQ(outcome({.address = address}), "下載失敗：伺服器拒絕連線");
  EXPECT_EQ(folder.file_count(), 0U);
}

TEST_F(MapDownloadTest, WaitsForAServiceThatTricklesLongerThanItsPatience) {
  const auto trickle = [](QTcpSocket& line) {
    line.write("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n");
    auto* timer = new QTimer(&line);
    QObject::connect(timer, &QTimer::timeout, &line, [&line, sent = 0, timer]() mutable {
      line.write("x");
      if (++sent == 10) timer->stop();
    });
    timer->start(300);
  };
  LocalMapService server({trickle});
  EXPECT_EQ(outcome({.address = server.address(), .patience = std::chrono::milliseconds(2500)}), "");
  EXPECT_EQ(folder.read("map.png"), "xxxxxxxxxx");
}

TEST_F(MapDownloadTest, AFullDiskIsAFailure) {
  std::filesystem::create_symlink("/dev/full", folder.path() / "map.png.tmp");
  const LocalMapService server({answer(picture_answer("map"))});
  EXPECT_EQ(outcome({.address = server.address()}), "下載失敗：磁碟空間不足");
  EXPECT_EQ(folder.file_count(), 0U);
}

TEST_F(MapDownloadTest, MakesAMissingFolderOrTellsWhyItCanNot) {
  const LocalMapService server({answer(picture_answer("map")), answer(picture_answer("map"))});
  file = folder.path() / "assets/maps/map.png";
  EXPECT_EQ(outcome({.address = server.address()}), "");
  EXPECT_EQ(folder.read("assets/maps/map.png"), "map");
  done.clear();
  file = folder.write("no folder", "") / "map.png";
  EXPECT_THAT(outcome({.address = server.address()}), StartsWith("下載失敗：無法建立地圖資料夾："));
}

TEST_F(MapDownloadTest, EndsAtOnceWhenItIsGivenUp) {
  const LocalMapService server(
      {[](QTcpSocket& line) { line.write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\npart"); }});
  auto running = download(server);
  ASSERT_TRUE(eventually([&] { return !progress.empty(); }));
  running.reset();
  EXPECT_EQ(folder.file_count(), 0U);
  settle();
  EXPECT_THAT(done, IsEmpty());
}

}  // namespace
}  // namespace corvane
