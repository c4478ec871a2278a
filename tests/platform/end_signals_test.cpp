#include "platform/end_signals.h"

#include <gtest/gtest.h>

#include <QSignalSpy>
#include <csignal>

#ifndef Q_OS_WIN
TEST(EndSignals, AreToldInTheEventLoop) {
    for (int signal : {SIGTERM, SIGINT, SIGHUP}) {
        platform::EndSignals endSignals;
        QSignalSpy received(&endSignals, &platform::EndSignals::received);
        raise(signal);
        EXPECT_EQ(received.count(), 0);
        EXPECT_TRUE(received.wait(5000));
    }
}
#endif
