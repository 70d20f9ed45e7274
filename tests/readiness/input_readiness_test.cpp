#include "readiness/input_readiness.h"

#include <gmock/gmock.h>

#include <latch>
#include <thread>

#include "tests/readiness/fake_machine.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

class InputReadinessTest : public testing::Test {
 protected:
  InputReadinessTest() {
    readiness.on_report([this](const ReadinessReport& report) { reports.push_back(report); });
  }

  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("tarnwick.yaml", "{}")};
  FakeMachine fake;
  InputReadiness readiness{settings, folder.path(), fake.machine()};
  std::vector<ReadinessReport> reports;
};

template <typename Work>
void at_once(int threads, Work work) {
  std::latch start(threads);
  std::vector<std::jthread> running;
  for (int i = 0; i < threads; ++i) {
    running.emplace_back([&, i] {
      start.arrive_and_wait();
      work(i);
    });
  }
}

TEST_F(InputReadinessTest, ManyWhoAskAtOnceGetOneSender) {
  at_once(16, [&](int) { EXPECT_TRUE(readiness.ensure_ready()); });
  EXPECT_EQ(fake.senders_open, 1);
  EXPECT_EQ(fake.senders_made, 1);
  EXPECT_EQ(reports.size(), 1u);
}

TEST_F(InputReadinessTest, FeaturesThatLoseTheSameSenderGetTheSameNewOne) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto failed = readiness.sender();
  at_once(8, [&](int) {
    const auto recovered = readiness.recover(*failed, "remember_send");
    ASSERT_TRUE(recovered);
    EXPECT_EQ(recovered->hold_scancode(62), SendResult::Ok);
    EXPECT_EQ(recovered, readiness.sender());
  });
  EXPECT_EQ(fake.senders_made, 2);
  EXPECT_NE(failed->hold_scancode(62), SendResult::Ok);
}

TEST_F(InputReadinessTest, RecoveriesAndStartsTogetherLeaveOneSenderOpen) {
  readiness.on_report({});
  ASSERT_TRUE(readiness.ensure_ready());
  at_once(8, [&](int i) {
    if (i % 2 == 0) {
      // Now and then there is none for a moment, while another thread makes it.
      const auto sender = readiness.sender();
      EXPECT_TRUE(!sender || readiness.recover(*sender, "remember_send"));
    } else {
      EXPECT_TRUE(readiness.ensure_ready());
    }
    readiness.status();
  });
  EXPECT_EQ(fake.senders_open, 1);
}

TEST_F(InputReadinessTest, ASenderThatCannotBeMadeLeavesInputNotReady) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto failed = readiness.sender();
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  EXPECT_FALSE(readiness.recover(*failed, "remember_send"));
  EXPECT_EQ(reports.back().detail_suffix, "sender_recover=remember_send, sender_init=" + fake.sender_error);
  EXPECT_FALSE(readiness.ensure_ready());
  EXPECT_FALSE(readiness.sender());
  EXPECT_EQ(readiness.status().text, fake.sender_error);
  EXPECT_EQ(reports.back().detail_suffix, "sender_init=" + fake.sender_error);

  fake.sender_error.clear();
  EXPECT_TRUE(readiness.ensure_ready());
}

TEST_F(InputReadinessTest, ADiagnosisKeepsTheSenderARecoveryReplacesIt) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto first = readiness.sender();
  fake.diagnostics = missing_driver();
  readiness.diagnose();
  EXPECT_FALSE(readiness.status().ready);
  fake.diagnostics = working_driver();
  EXPECT_TRUE(readiness.ensure_ready());
  EXPECT_EQ(readiness.sender(), first);

  const auto second = readiness.recover(*first, "auto_type_send");
  EXPECT_NE(second, first);
  EXPECT_EQ(readiness.sender(), second);
  EXPECT_NE(first->hold_scancode(62), SendResult::Ok);
  EXPECT_EQ(fake.senders_open, 1);

  fake.diagnostics = missing_driver();
  EXPECT_FALSE(readiness.recover(*second, "auto_type_send"));
  EXPECT_EQ(reports.back().detail_suffix, "sender_recover=auto_type_send");
  EXPECT_EQ(fake.senders_open, 0);
}

TEST_F(InputReadinessTest, ASenderThatRefusesStrokesIsReplacedUnlessAFeatureUsesIt) {
  const auto let_it_fail = [this] { static_cast<CountedSender&>(*readiness.sender()).fail(); };
  const auto works = [this] { return readiness.sender() && readiness.sender()->release_scancode(28); };
  const ShowNotice show = [](const Notice&) { return true; };
  ASSERT_TRUE(readiness.ensure_ready());
  let_it_fail();
  readiness.repair(show, {});
  EXPECT_TRUE(works());
  let_it_fail();
  readiness.diagnose();
  EXPECT_TRUE(works());
  EXPECT_EQ(fake.senders_open, 1);

  auto in_use = readiness.sender();
  let_it_fail();
  readiness.diagnose();
  EXPECT_EQ(readiness.sender(), in_use);

  in_use = nullptr;
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  readiness.repair(show, {});
  EXPECT_FALSE(readiness.sender());
  EXPECT_FALSE(readiness.status().ready);
  EXPECT_EQ(reports.back().card_status, danger("環境未就緒：高相容輸入模式初始化失敗"));
}

TEST_F(InputReadinessTest, AfterItsCloseNoSenderIsMade) {
  ASSERT_TRUE(readiness.ensure_ready());
  const auto sender = readiness.sender();
  readiness.close();
  EXPECT_FALSE(readiness.ensure_ready());
  EXPECT_FALSE(readiness.recover(*sender, "remember_send"));
  EXPECT_EQ(fake.senders_open, 0);
}

TEST_F(InputReadinessTest, ARepairReportsWhatInputCanDo) {
  fake.diagnostics.effective_backend = InputBackend::SendInput;
  readiness.repair([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_status, info("目前使用標準輸入模式，無需修復高相容輸入模式"));

  fake.diagnostics.ready = false;
  readiness.repair([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_status, danger("環境未就緒：標準輸入模式 初始化失敗"));
}

TEST_F(InputReadinessTest, AnInstallationIsNoSuccessWithoutASender) {
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  readiness.install([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_status, danger("環境未就緒：高相容輸入模式初始化失敗"));
}

}  // namespace
}  // namespace corvane
