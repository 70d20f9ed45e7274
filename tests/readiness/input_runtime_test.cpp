#include "readiness/input_runtime.h"

#include <gmock/gmock.h>

#include <latch>
#include <thread>

#include "tests/readiness/fake_machine.h"
#include "tests/support/temp_folder.h"

namespace corvane {
namespace {

class InputRuntimeTest : public testing::Test {
 protected:
  InputRuntimeTest() {
    runtime.on_report([this](const RuntimeReport& report) { reports.push_back(report); });
  }

  testing_support::TempFolder folder;
  ConfigManager settings{folder.write("tarnwick.yaml", "{}")};
  FakeMachine fake;
  InputRuntime runtime{settings, folder.path(), fake.machine()};
  std::vector<RuntimeReport> reports;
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

TEST_F(InputRuntimeTest, ManyWhoAskAtOnceGetOneSender) {
  at_once(16, [&](int) { EXPECT_TRUE(runtime.ensure_ready()); });
  EXPECT_EQ(fake.senders_open, 1);
  EXPECT_EQ(fake.senders_made, 1);
  EXPECT_EQ(reports.size(), 1u);
}

TEST_F(InputRuntimeTest, FeaturesThatLoseTheSameSenderGetTheSameNewOne) {
  ASSERT_TRUE(runtime.ensure_ready());
  const auto failed = runtime.sender();
  at_once(8, [&](int) {
    const auto recovered = runtime.recover(*failed, "remember_send");
    ASSERT_TRUE(recovered);
    EXPECT_TRUE(recovered->hold_scancode(62));
    EXPECT_EQ(recovered, runtime.sender());
  });
  EXPECT_EQ(fake.senders_made, 2);
  EXPECT_FALSE(failed->hold_scancode(62));
}

TEST_F(InputRuntimeTest, RecoveriesAndStartsTogetherLeaveOneSenderOpen) {
  runtime.on_report({});
  ASSERT_TRUE(runtime.ensure_ready());
  at_once(8, [&](int i) {
    if (i % 2 == 0) {
      // Now and then there is none for a moment, while another thread makes it.
      const auto sender = runtime.sender();
      EXPECT_TRUE(!sender || runtime.recover(*sender, "remember_send"));
    } else {
      EXPECT_TRUE(runtime.ensure_ready());
    }
    runtime.status();
  });
  EXPECT_EQ(fake.senders_open, 1);
}

TEST_F(InputRuntimeTest, ASenderThatCannotBeMadeMakesTheRuntimeNotReady) {
  ASSERT_TRUE(runtime.ensure_ready());
  const auto failed = runtime.sender();
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  EXPECT_FALSE(runtime.recover(*failed, "remember_send"));
  EXPECT_EQ(reports.back().detail_suffix, "sender_recover=remember_send, sender_init=" + fake.sender_error);
  EXPECT_FALSE(runtime.ensure_ready());
  EXPECT_FALSE(runtime.sender());
  EXPECT_EQ(runtime.status().text, fake.sender_error);
  EXPECT_EQ(reports.back().detail_suffix, "sender_init=" + fake.sender_error);

  fake.sender_error.clear();
  EXPECT_TRUE(runtime.ensure_ready());
}

TEST_F(InputRuntimeTest, ADiagnosisKeepsTheSenderARecoveryReplacesIt) {
  ASSERT_TRUE(runtime.ensure_ready());
  const auto first = runtime.sender();
  fake.diagnostics = missing_driver();
  runtime.diagnose();
  EXPECT_FALSE(runtime.status().ready);
  fake.diagnostics = working_driver();
  EXPECT_TRUE(runtime.ensure_ready());
  EXPECT_EQ(runtime.sender(), first);

  const auto second = runtime.recover(*first, "auto_type_send");
  EXPECT_NE(second, first);
  EXPECT_EQ(runtime.sender(), second);
  EXPECT_FALSE(first->hold_scancode(62));
  EXPECT_EQ(fake.senders_open, 1);

  fake.diagnostics = missing_driver();
  EXPECT_FALSE(runtime.recover(*second, "auto_type_send"));
  EXPECT_EQ(reports.back().detail_suffix, "sender_recover=auto_type_send");
  EXPECT_EQ(fake.senders_open, 0);
}

TEST_F(InputRuntimeTest, ASenderThatRefusesStrokesIsReplacedUnlessAFeatureUsesIt) {
  const auto let_it_fail = [this] { static_cast<CountedSender&>(*runtime.sender()).fail(); };
  const auto works = [this] { return runtime.sender() && runtime.sender()->release_scancode(28); };
  const ShowNotice show = [](const Notice&) { return true; };
  ASSERT_TRUE(runtime.ensure_ready());
  let_it_fail();
  runtime.repair(show, {});
  EXPECT_TRUE(works());
  let_it_fail();
  runtime.diagnose();
  EXPECT_TRUE(works());
  EXPECT_EQ(fake.senders_open, 1);

  auto in_use = runtime.sender();
  let_it_fail();
  runtime.diagnose();
  EXPECT_EQ(runtime.sender(), in_use);

  in_use = nullptr;
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  runtime.repair(show, {});
  EXPECT_FALSE(runtime.sender());
  EXPECT_FALSE(runtime.status().ready);
  EXPECT_EQ(reports.back().card_text, "環境未就緒：高相容輸入模式初始化失敗");
}

TEST_F(InputRuntimeTest, AfterItsCloseNoSenderIsMade) {
  ASSERT_TRUE(runtime.ensure_ready());
  const auto sender = runtime.sender();
  runtime.close();
  EXPECT_FALSE(runtime.ensure_ready());
  EXPECT_FALSE(runtime.recover(*sender, "remember_send"));
  EXPECT_EQ(fake.senders_open, 0);
}

TEST_F(InputRuntimeTest, ARepairReportsWhatTheRuntimeCanDo) {
  fake.diagnostics.effective_backend = InputBackend::SendInput;
  runtime.repair([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_text, "目前使用標準輸入模式，無需修復高相容輸入模式");

  fake.diagnostics.ready = false;
  runtime.repair([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_text, "環境未就緒：標準輸入模式 初始化失敗");
}

TEST_F(InputRuntimeTest, AnInstallationIsNoSuccessWithoutASender) {
  fake.sender_error = "環境未就緒：Interception 初始化失敗";
  runtime.install([](const Notice&) { return true; }, {});
  EXPECT_EQ(reports.back().card_text, "環境未就緒：高相容輸入模式初始化失敗");
}

}  // namespace
}  // namespace corvane
