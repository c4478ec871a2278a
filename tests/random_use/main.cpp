// Random use: two programs work on one client, used by somebody who tries everything, and one of them is
// killed now and then. In half of the runs a colleague changes what they go by. Afterwards no program may have
// failed or hung, and all books have to be right.
//
//     random_use 60        for an hour, with other seeds each time; tells how deep it got
//     random_use seed 17   that one again, as far as two programs allow
//     random_use seed 17 400   no more than so many steps of each
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDir>
#include <QElapsedTimer>
#include <QTemporaryDir>
#include <cstdio>
#include <random>
#include <thread>

#include "classes/look.h"
#include "colleague.h"
#include "fence.h"
#include "folders.h"
#include "inspection.h"
#include "person.h"
#include "platform/folders.h"
#include "platform/sound/speaker.h"
#include "printing/system_printers.h"
#include "shell/program.h"
#include "support/desktop.h"
#include "support/files.h"
#include "support/mail.h"
#include "support/random_client.h"

namespace {

using Arguments = QStringList;

// --- One of the two programs

struct Silence : platform::Speaker {
    bool beep(const platform::Tone&) override { return true; }
    bool play(const QString&) override { return true; }
};

// Real ones would print for an hour.
struct OnlyPdf : printing::SystemPrinters {
    QStringList installed() override { return {classes::PdfPrinter}; }
    QString defaultPrinter() override { return classes::PdfPrinter; }
    Result print(const printing::PrintJob& job, bool) override {
        return SystemPrinters::print(job, false);
    }
};

void say(QtMsgType, const QMessageLogContext&, const QString& text) {
    if (!text.startsWith("This plugin does not support")) std::puts(qPrintable(text));
}

int work(const Arguments& given) {
    qInstallMessageHandler(say);
    const QString folder = given[0], profile = folder + '/' + given[1];
    QDir().mkpath(profile + "/tmp");
    for (const char* own : {"HOME", "USERPROFILE", "PATH"})
        qputenv(own, profile.toUtf8());
    qputenv("ALLUSERSPROFILE", (folder + "/all").toUtf8());
    qputenv("TMPDIR", (profile + "/tmp").toUtf8());
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QDir::setCurrent(profile);
    if (!fenceIn(folder)) std::puts("there is no fence here");
    std::setvbuf(stdout, nullptr, _IOLBF, 0);

    QByteArray word = given[5].toUtf8();
    char name[] = "ZRV";
    char* arguments[] = {name, word.data(), nullptr};
    int count = word.isEmpty() ? 1 : 2;
    classes::Application application(count, arguments);
    classes::look::dress(application);
    platform::setProgramFolder(SHIPPED_DATA);
    shell::Program program(application);
    NotedDesktop desktop;
    NotedMail mail;
    Silence silence;
    platform::setSpeaker(&silence);
    OnlyPdf printers;
    printing::setPrinters(&printers);
    const Quickly quickly;
    Person person({.seed = given[2].toUInt(),
                   .folder = folder,
                   .steps = given[3].toInt(),
                   .diesAt = given[4].toInt()});
    return program.start() ? program.run() : 0;
}

// --- What they work on, and what they leave

int prepare(const Arguments& given) {
    const QDir folder(given[0]);
    for (const char* made : {"one/ZRVDATA", "two", "all", "files"})
        folder.mkpath(made);
    // Each has another path for the same folder, as with a mapped drive.
    QFile::link(folder.filePath("one/ZRVDATA"), folder.filePath("two/ZRVDATA"));

    NewUser user;
    const unsigned seed = given[1].toUInt();
    selectRandomClient(user, {.seed = seed % 1000, .withBothSpellings = seed / 4 % 2 == 1});
    const QDir data(user.path("ZRVDATA"));
    for (const QString& file : data.entryList({"RANDOM*"}, QDir::Files))
        QFile::copy(data.filePath(file), folder.filePath("one/ZRVDATA/" + file));

    const QDir samples(SHARED_SAMPLES "/import");
    for (const QString& file : samples.entryList(QDir::Files)) {
        QFile::copy(samples.filePath(file), folder.filePath("files/" + file));
        QFile::setPermissions(folder.filePath("files/" + file),
                              QFile::ReadOwner | QFile::WriteOwner);
    }
    QByteArray chart = "ACNO,ACNA,BALANCE\r\n";
    for (int account = 0; account < 40; ++account)
        chart += QByteArray::number(1000 + 113 * account) + ",\"Account, the " +
                 QByteArray::number(account) + ".\"," + (account % 2 ? "-100.10" : "100.10") +
                 "\r\n";
    writeFile(folder.filePath("files/CHART.CSV"), chart);
    return 0;
}

int inspect(const Arguments& given) {
    const QStringList faults =
        faultsBelow(given[0], given[1] == "anew" ? Posting::Anew : Posting::AsItIs);
    for (const QString& fault : faults)
        std::puts(qPrintable(fault));
    return faults.isEmpty() ? 0 : 1;
}

int change(const Arguments& given) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    changeClientsIn(given[0] + "/one/ZRVDATA", given[1].toUInt());
}

const std::map<QString, int (*)(const Arguments&)> Parts = {
    {"work", work}, {"prepare", prepare}, {"change", change}, {"inspect", inspect}};

// --- Whoever watches over them

// This program again, as one of these parts; what it says goes into a file.
pid_t start(const QString& part, const Arguments& given, const QString& log) {
    QList<QByteArray> words = {"random_use", part.toUtf8()};
    for (const QString& each : given)
        words += each.toUtf8();
    std::vector<char*> arguments;
    for (QByteArray& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process != 0) return process;
    // The sanitizers report a crash before the program can note it. What Qt held when a command was
    // abandoned stays behind, and is no fault.
    setenv("ASAN_OPTIONS",
           "detect_leaks=0:malloc_context_size=12:handle_segv=2:handle_sigbus=2:"
           "handle_abort=2:handle_sigfpe=2:handle_sigill=2",
           0);
    if (!std::freopen(QFile::encodeName(log), "a", stdout)) _exit(1);
    dup2(fileno(stdout), fileno(stderr));
    execv("/proc/self/exe", arguments.data());
    _exit(1);
}

QStringList linesOf(const QString& log) {
    return QString::fromLocal8Bit(readFile(log)).split('\n', Qt::SkipEmptyParts);
}

struct Seat {
    QString name, log;
    int stepsLeft;
    pid_t process = 0;
    qint64 logged = 0;
    QElapsedTimer since = {};  // the log has grown last
    qint64 killedAfter = 0;    // milliseconds; 0: never
    QElapsedTimer started = {};
};

class Run {
   public:
    Run(unsigned seed, int steps) : seed_(seed), random_(seed) {
        folder_.setAutoRemove(false);
        for (const char* name : {"one", "two"})
            seats_.push_back({name, path(QString("log.") + name), steps});
    }

    // What is wrong, or nothing.
    QString outcome();
    void remove() { folder_.remove(); }
    QString path(const QString& name) const { return folder_.filePath(name); }
    QStringList logs() const { return linesOf(seats_[0].log) + linesOf(seats_[1].log); }

   private:
    void sit(Seat& seat);
    QString look(Seat& seat);
    QString finished(Seat& seat, int status);
    QString runPart(const QString& part, const Arguments& more);
    int below(int limit) { return int(random_() % unsigned(limit)); }

    const unsigned seed_;
    std::mt19937 random_;
    QTemporaryDir folder_;
    std::vector<Seat> seats_;
};

QString Run::runPart(const QString& part, const Arguments& more) {
    const QString log = path("log." + part);
    int status = 0;
    waitpid(start(part, Arguments{path("shared")} + more, log), &status, 0);
    return status == 0 ? QString() : part + ":\n" + linesOf(log).join('\n');
}

void Run::sit(Seat& seat) {
    const int fate = below(10);
    const int steps = fate > 7 ? std::min(seat.stepsLeft, 20 + below(300)) : seat.stepsLeft;
    const int diesAt = fate < 4 ? 1 + below(fate < 2 ? 300 : 4000) : 0;
    seat.killedAfter = fate == 4 || fate == 5 ? 500 + below(15000) : 0;
    seat.process =
        start("work",
              {path("shared"), seat.name, QString::number(random_() / 2 * 2 + seed_ % 2),
               QString::number(steps), QString::number(diesAt), seed_ / 2 % 2 ? "ALL" : ""},
              seat.log);
    seat.started.start(), seat.since.start();
}

QString Run::finished(Seat& seat, int status) {
    const QStringList lines = linesOf(seat.log);
    int steps = 1;
    for (qsizetype at = lines.size() - 1; at >= 0; --at)
        if (const int step = lines[at].section(' ', 0, 0).toInt(); step > 0) {
            steps = step;
            break;
        }
    seat.stepsLeft -= steps;
    seat.process = 0;
    const bool isKilled = WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL;
    if (isKilled || (WIFEXITED(status) && WEXITSTATUS(status) == 0)) return {};
    return QString("%1 has ended with %2 %3")
        .arg(seat.name, WIFSIGNALED(status) ? "signal" : "code")
        .arg(WIFSIGNALED(status) ? WTERMSIG(status) : WEXITSTATUS(status));
}

QString Run::look(Seat& seat) {
    constexpr qint64 Patience = 240'000;
    if (seat.process == 0) {
        if (seat.stepsLeft > 0) sit(seat);
        return {};
    }
    int status = 0;
    if (waitpid(seat.process, &status, WNOHANG) == seat.process) return finished(seat, status);
    if (seat.killedAfter > 0 && seat.started.hasExpired(seat.killedAfter))
        kill(seat.process, SIGKILL);
    const qint64 logged = QFileInfo(seat.log).size();
    if (logged != std::exchange(seat.logged, logged)) seat.since.start();
    if (!seat.since.hasExpired(Patience)) return {};
    kill(seat.process, SIGABRT);
    waitpid(seat.process, &status, 0);
    seat.process = 0;
    return seat.name + " hangs";
}

QString Run::outcome() {
    if (const QString failed = runPart("prepare", {QString::number(seed_)}); !failed.isEmpty())
        return failed;
    // Every second pair of them has a colleague besides.
    const pid_t colleague =
        seed_ / 8 % 2
            ? start("change", {path("shared"), QString::number(seed_)}, path("log.change"))
            : 0;
    QString wrong;
    const auto isWorking = [](const Seat& seat) { return seat.process != 0 || seat.stepsLeft > 0; };
    while (wrong.isEmpty() && std::ranges::any_of(seats_, isWorking)) {
        for (Seat& seat : seats_) {
            wrong = look(seat);
            if (!wrong.isEmpty()) {
                wrong += ":\n" + linesOf(seat.log)
                                     .mid(std::max<qsizetype>(0, linesOf(seat.log).size() - 60))
                                     .join('\n');
                break;
            }
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    for (Seat& seat : seats_)
        if (seat.process != 0) kill(seat.process, SIGKILL), waitpid(seat.process, nullptr, 0);
    if (colleague != 0) {
        const bool hasFailed = waitpid(colleague, nullptr, WNOHANG) != 0;
        if (!hasFailed) kill(colleague, SIGKILL), waitpid(colleague, nullptr, 0);
        if (hasFailed && wrong.isEmpty())
            wrong = "the colleague has failed:\n" + linesOf(path("log.change")).join('\n');
    }
    if (!wrong.isEmpty()) return wrong;
    return runPart("inspect", {seed_ % 2 ? "anew" : "as it is"});
}

// How deep it got: the screens that were opened, and where something was written.
void tellDepth(const std::map<QString, int>& seen) {
    for (const auto& [what, times] : seen)
        std::printf("%6d  %s\n", times, qPrintable(what));
}

}  // namespace

int main(int argc, char** argv) {
    QStringList words;
    for (int i = 1; i < argc; ++i)
        words += QString::fromLocal8Bit(argv[i]);
    if (const auto part = Parts.find(words.value(0)); part != Parts.end())
        return part->second(words.mid(1));

    const int steps = words.value(2, "1500").toInt();  // of each program, in one run
    const bool isAgain = words.value(0) == "seed";
    const qint64 wanted = isAgain ? 0 : qint64(words.value(0, "1").toDouble() * 60'000);
    QElapsedTimer time;
    time.start();
    int runs = 0, failures = 0;
    std::map<QString, int> seen;
    do {
        const unsigned seed =
            isAgain ? words.value(1).toUInt() : std::random_device()() % 1'000'000;
        Run run(seed, steps);
        ++runs;
        const QString wrong = run.outcome();
        for (const QString& line : run.logs())
            if (line.startsWith("in classes::Box"))
                ++seen[line];  // each message
            else if (line.startsWith("in ") || line.startsWith("wrote in "))
                ++seen[line.section(" | ", 0, 0)];
        if (wrong.isEmpty()) {
            run.remove();
        } else {
            ++failures;
            std::printf("With the seed %u, in %s, %s\n\n", seed, qPrintable(run.path("")),
                        qPrintable(wrong));
            std::fflush(stdout);
        }
    } while (time.elapsed() < wanted);
    if (!isAgain) std::printf("%d runs, %d of them failed\n", runs, failures), tellDepth(seen);
    return failures == 0 ? 0 : 1;
}
