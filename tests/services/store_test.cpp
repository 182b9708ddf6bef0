/*
 * Checks that the store keeps a town's records on disk through kills, damage, failed writes and
 * rival programs. Most tests apply a change through one Store, close it, and read the file back
 * through a new one, since a file can be open in just one Store at a time. The points in the town
 * tell which change survived. Raw reads and writes through the temporary folder play the part of a
 * faulty disk or another program.
 */
#include "engine/app/log.h"
#include "engine/assets/new_file.h"
#include "game_test.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "services/store.h"
#include "temporary_folder.h"
#include <csignal>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
class StoreTest : public GameTest {
protected:
    TemporaryFolder folder;
    std::string file = folder / "saves/town";
    const Store::Key town{"Orvo.TownBag", 1};

    Store::Changes TownWithPoints(int points) const {
        auto bag = New<Orvo::TownBag>();
        bag->TownName = std::string(100'000, 'x'); // takes a while to write
        bag->FieldPoint = points;
        return {{town, Encode(*bag)}};
    }
    // Opens a Store of its own, so no other may have the file open during the call. The bytes are
    // a view into its records, so it must live until they are decoded. Returns -1 if they can't be
    // decoded.
    int KeptPoints() const {
        auto bag = New<Orvo::TownBag>();
        Store store(file);
        std::string_view bytes = store.Records().at(town);
        return Decode(bytes, *bag) ? bag->FieldPoint : -1;
    }
};
}

// A child process saves 1, 2, 3 and so on, and reports each number through a pipe once Apply has
// returned. The parent kills it at a slightly different moment in each round and compares the file
// with the last number reported.
TEST_F(StoreTest, KillingTheServiceLosesNothingThatWasConfirmed) {
    for (int round = 1; round <= 5; ++round) {
        int confirmations[2];
        ASSERT_EQ(pipe(confirmations), 0);
        pid_t writer = fork();
        // The child must never return into the test runner, or the remaining tests would run
        // twice. It ends by the signal or by _exit, which also skips the exit handlers inherited
        // from the parent.
        if (writer == 0) try {
                Store store(file);
                for (int points = 1;; ++points) {
                    store.Apply(TownWithPoints(points));
                    if (write(confirmations[1], &points, sizeof points) < 0) _exit(1);
                }
            } catch (...) {
                _exit(1);
            }
        // As long as the parent held this end open, read would wait forever after the child's
        // death instead of returning 0.
        close(confirmations[1]);
        int confirmed = 0;
        // Goes on reading after the kill, so numbers still in the pipe count as confirmed too.
        while (read(confirmations[0], &confirmed, sizeof confirmed) > 0)
            if (confirmed == round) {
                usleep(150 * round);
                kill(writer, SIGKILL);
            }
        close(confirmations[0]);
        // The child must be gone before KeptPoints opens the file.
        waitpid(writer, nullptr, 0);
        EXPECT_GE(confirmed, round);
        // More is fine: if the child dies between Apply and write, the file may hold 8 when 7 was
        // the last number confirmed.
        EXPECT_GE(KeptPoints(), confirmed);
    }
}

TEST_F(StoreTest, ADamagedFileIsReportedAndSetAside) {
    Store(file).Apply(TownWithPoints(1));
    std::string whole = folder.Read("saves/town"), flipped = whole;
    flipped[flipped.size() / 2] = 'y';
    // One changed byte in a file of the same size, a missing last byte, an empty file and foreign
    // text. Each must count as damage.
    std::string damaged[] = {flipped, whole.substr(0, whole.size() - 1), "", "something else"};
    Bag listening;
    Texts said;
    Log::Lines().Subscribe(&listening, [&](const LogLine& line) { said.push_back(line.text); });
    for (auto& bytes : damaged) {
        folder.Write("saves/town", bytes);
        Store store(file);
        EXPECT_TRUE(store.Records().empty());
        // The store stays usable after finding the damage, and this save must not touch the copy
        // set aside.
        store.Apply(TownWithPoints(2));
    }
    for (size_t i = 0; i < std::size(damaged); ++i) {
        std::string name = "saves/town.damaged" + std::to_string(i + 1);
        EXPECT_EQ(folder.Read(name), damaged[i]);
        // Line i must name copy i + 1, so each damaged file is logged once and in order, and
        // nothing else is logged in between.
        EXPECT_NE(said.at(i).find(name), std::string::npos);
    }
}

TEST_F(StoreTest, RecordsOfANewerVersionAreKept) {
    const Store::Key unknown{"Orvo.GardenOfTomorrow", 7};
    Store(file).Apply({{unknown, "seeds"}});
    // Saving the town rewrites the file, which must carry along a record whose type this program
    // doesn't know.
    Store(file).Apply(TownWithPoints(1));
    EXPECT_EQ(KeptPoints(), 1);
    EXPECT_EQ(Store(file).Records().at(unknown), "seeds");
}

TEST_F(StoreTest, AFailedWriteChangesNothing) {
    Store store(file);
    std::filesystem::create_directory(file); // prevents writing the file
    EXPECT_THROW(store.Apply(TownWithPoints(1)), std::runtime_error);
    // The records in memory must not run ahead of the file when a write fails.
    EXPECT_TRUE(store.Records().empty());
}

TEST_F(StoreTest, ATownThatReplacesThisOneIsNotOverwritten) {
    Store(folder / "backup").Apply(TownWithPoints(7));
    {
        Store store(file);
        store.Apply(TownWithPoints(1));
        std::string earlier = folder.Read("saves/town");
        store.Apply(TownWithPoints(2));
        folder.Write("saves/town", earlier); // by a network drive, for example, that has lost the latest change
        store.Apply(TownWithPoints(3));
        // Now the file holds a town this store never wrote, unlike the older state above, which
        // was its own and could be overwritten.
        std::filesystem::rename(folder / "backup", file);
        // The second attempt shows that the store doesn't give in after the first refusal.
        for (int points : {4, 5}) EXPECT_THROW(store.Apply(TownWithPoints(points)), WriteFailure);
    }
    EXPECT_EQ(KeptPoints(), 7);
    // The store's own last state, with 3 points, was put aside under this name and can be brought
    // back.
    std::filesystem::rename(file + ".replaced1", file);
    EXPECT_EQ(KeptPoints(), 3);
}

TEST_F(StoreTest, TwoGamesDoNotShareAFile) {
    Store first(file);
    EXPECT_THROW(Store{file}, std::runtime_error);
}

TEST_F(StoreTest, LinksAndPermissionsAreKept) {
    using std::filesystem::perms;
    const std::string link = folder / "link";
    // The target is relative to the link's folder. Saving must create the file there and leave the
    // link in place.
    std::filesystem::create_symlink("saves/town", link);  // which doesn't exist yet
    for (auto permissions : {perms(0600), perms(0666)}) { // another user may then play the town, too
        // The permissions serve as the points too, so each round saves another value: 0600 is 384
        // and 0666 is 438.
        Store(link).Apply(TownWithPoints(int(permissions)));
        EXPECT_EQ(KeptPoints(), int(permissions));
        EXPECT_EQ(std::filesystem::status(file).permissions(), permissions);
        // The first round expects a new file to be private. Opening it to others here lets the
        // second one check that a rewrite keeps that.
        std::filesystem::permissions(file, perms(0666));
    }
    if (chown(file.c_str(), uid_t(-1), /*group=*/1) == 0) { // only root can choose any group
        Store(link).Apply(TownWithPoints(1));
        struct stat kept;
        ASSERT_EQ(stat(file.c_str(), &kept), 0);
        EXPECT_EQ(kept.st_gid, 1u);
    }
    // The file is held under its real path, so opening it by another name is refused as well.
    Store first(link);
    EXPECT_THROW(Store{file}, std::runtime_error) << "two games could overwrite each other's changes";
}
