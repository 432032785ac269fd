/*
 * Drives the storage code against real databases: an SQLite file in a temporary folder, and
 * PostgreSQL databases whose connection strings come from Postgres.NewDatabase. Most tests put
 * rows in with plain SQL through Write, act through PlayerStore, Sessions, Secrets or ChatArchive
 * on top of the same database, and check the outcome through Read. Theories with a shared flag
 * hold both kinds of database to the same behaviour. Failures are provoked for real where
 * possible: bytes are overwritten, connections cut, tables renamed and growth forbidden. Where a
 * test tampers with the file, the order of opening, disposing and reopening is part of what it
 * tests, since a second SqliteDatabase on an open file is refused.
 */
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Configuration;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Cluster;
using Orvo.Server.Hub;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Server.Backend;

/// <summary>What the server's file or its shared database keeps, whatever disks, clocks, lines and other servers do.</summary>
public sealed class StorageTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so every row of a theory gets a
    /// folder of its own and no test sees another's file.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-storage").FullName;

    /// <summary>
    /// Inside this class the name hides System.IO.File, which is why calls to that class are
    /// written out in full.
    /// </summary>
    private string File => Path.Combine(folder, "orvo.db");

    /// <summary>
    /// Each call with shared set asks for another PostgreSQL database. A test that needs two
    /// connections to one database therefore has to keep the connection string itself instead of
    /// calling this twice.
    /// </summary>
    private IDatabase Open(bool shared) => shared ? new PostgresDatabase(Postgres.NewDatabase()) : new SqliteDatabase(File);

    /// <summary>
    /// Runs after the test method has ended and its using variables are disposed, so the databases
    /// have let go of their files by the time the folder is deleted.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// The second path contains "host=" and is still a file, so searching the text for that word
    /// would not do. The last setting shows that "server" counts as a host too, whatever its place
    /// and the spaces around it.
    /// </summary>
    [Theory]
    [InlineData("data/orvo.db", false), InlineData("/srv/host=a/orvo.db", false)]
    [InlineData("Host=db;Database=orvo", true), InlineData("Database=orvo; server = db", true)]
    public void Servers_share_a_database_that_has_a_host(string setting, bool isShared) =>
        Assert.Equal(isShared, new BackendOptions { Database = setting }.IsShared);

    /// <summary>
    /// Each of these would pass as an odd file name. Taking it for one would start the server on an
    /// empty file while its owner believes it uses the shared database, so the setting has to be
    /// refused.
    /// </summary>
    [Theory]
    [InlineData("Database=orvo;Username=orvo;Password=secret"), InlineData("orvo; pasword = secret"), InlineData("postgres://orvo:secret@db/orvo")]
    public void Settings_that_name_no_host_are_refused_and_become_no_file(string setting)
    {
        var configuration = new ConfigurationBuilder().AddInMemoryCollection([new("Backend:Database", setting)]).Build();
        // All three settings contain the word "secret" where a password would be, so this fails if
        // the message quotes the setting.
        Assert.DoesNotContain("secret", Assert.Throws<InvalidOperationException>(() => BackendOptions.Of(configuration)).Message);
    }

    [Fact]
    public void A_certificate_that_found_no_room_on_the_disk_is_made_at_the_next_start_and_kept()
    {
        var file = Path.Combine(folder, "certificate.pfx");
        // An empty file is what remains when the name could be created but the content found no
        // room. The first Get has to replace it, and the second has to read back what the first
        // one wrote.
        System.IO.File.Create(file).Dispose();
        using var first = HomeCertificate.Get(folder);
        using var second = HomeCertificate.Get(folder);
        Assert.Equal(first, second);
        // Nothing but the certificate may remain, so a helper file used while writing would have
        // to be gone again.
        Assert.Equal([file], Directory.GetFiles(folder));
    }

    [Fact]
    public async Task A_file_from_before_there_were_versions_opens_with_its_players()
    {
        // The collection goes in with one entry and is expected to come back empty, while the
        // name, with a letter outside ASCII, and the money must survive the way through Pack and
        // Load.
        var state = PlayerStore.Pack(new PlayerState { Name = "Cömet", Money = { [Currency.GL] = 70 }, Collections = ["anything"] });
        // This table has just two columns and the file carries no version number. Opening it must
        // add what later code relies on, such as the revision that Load returns and Save compares.
        Sql("CREATE TABLE players (id TEXT PRIMARY KEY, state BLOB) WITHOUT ROWID; INSERT INTO players VALUES ('Ann', $1)", state);
        await using (var database = new SqliteDatabase(File))
        {
            var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
            var ann = (await store.Load("Ann"))!;
            Assert.Equal(("Cömet", 70, 0), (ann.State.Name, ann.State.Money[Currency.GL], ann.State.Collections.Count));
            await store.Save(Subject(ann.State), ann.Revision, TimeSpan.Zero, new Answer(null));
        }
        // Opening and closing once more shows that a file already brought up to date is accepted
        // as it is.
        await using (new SqliteDatabase(File))
        {
        }
        // SQLite keeps user_version as a plain integer in the file's header. 1000 stands for
        // tables newer than this server knows, which it must refuse to open.
        Sql("PRAGMA user_version = 1000");
        Assert.Contains("newer server", Assert.Throws<InvalidOperationException>(() => new SqliteDatabase(File, patience: TimeSpan.FromMinutes(2))).Message);
    }

    [Fact]
    public async Task A_full_disk_refuses_changes_in_words_and_keeps_what_was_there()
    {
        await using var database = new SqliteDatabase(File);
        Task Add(string player, int bytes) => database.Write(connection => connection.Run($"INSERT INTO players (id, state) VALUES ('{player}', $1)", new byte[bytes]));
        await Add("Ann", 10);
        // SQLite does not set this limit below the present size of the file, so 1 means that the
        // file may not grow any further. The limit belongs to the connection, so it is set through
        // Write, where the next insert will meet it.
        await database.Write(static connection => connection.One<long>("PRAGMA max_page_count = 1"));
        // A million bytes cannot fit into the free space of the existing pages, so this insert
        // needs the growth that was just forbidden.
        var refusal = await Assert.ThrowsAsync<Refusal>(() => Add("Bob", 1_000_000));
        Assert.Equal(BackendErrorCode.StorageFull, refusal.Code);
        Assert.Equal("Ann", await database.Read(static connection => connection.One<string>("SELECT group_concat(id) FROM players")));
    }

    [Fact]
    public async Task A_shared_database_without_room_refuses_in_the_same_words_at_once()
    {
        await using var database = new PostgresDatabase(Postgres.NewDatabase());
        // Counts how often the body runs. Write may run a body again after a passing failure, but
        // a full disk does not pass by trying again, so exactly one attempt is expected.
        var attempts = 0;
        var refusal = await Assert.ThrowsAsync<Refusal>(() => database.Write(async connection =>
        {
            attempts++;
            await connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1)", new byte[10]);
            // PostgreSQL reports its disk_full condition here without any disk being full. The
            // insert above belongs to the same transaction, so it has to vanish with the failure,
            // which the count of 0 checks.
            return await connection.Run("DO $$ BEGIN RAISE disk_full; END $$");
        }));
        Assert.Equal((Refusal.NoRoom.Message, BackendErrorCode.StorageFull, 1), (refusal.Message, refusal.Code, attempts));
        Assert.Equal(0, await database.Read(static connection => connection.One<long>("SELECT count(*) FROM players")));
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_player_who_changed_since_he_was_read_is_not_written_over(bool shared)
    {
        await using var database = Open(shared);
        await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1)", PlayerStore.Pack(new PlayerState())));
        var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
        // Both loads see the same revision, like two requests that read the player at the same
        // time.
        var (first, second) = ((await store.Load("Ann"))!, (await store.Load("Ann"))!);
        first.State.Money[Currency.GL] = 70;
        await store.Save(Subject(first.State), first.Revision, TimeSpan.Zero, new Answer(null));
        // The first save has moved the stored revision on, so this one no longer matches and must
        // throw instead of overwriting. Without the comparison the 70 would be lost to the older
        // state.
        await Assert.ThrowsAsync<Outdated>(() => store.Save(Subject(second.State), second.Revision, TimeSpan.Zero, new Answer(null)));
        Assert.Equal(70, (await store.Load("Ann"))!.State.Money[Currency.GL]);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Only_a_players_newest_answers_are_kept_but_every_answer_to_news_from_others(bool shared)
    {
        await using var database = Open(shared);
        await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1), ('Bob', $1)", PlayerStore.Pack(new PlayerState())));
        var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
        // Answers to a player's own requests are remembered for a day, those to news from others for 90.
        await Answer("Bob", 0, TimeSpan.FromDays(1));
        // Ann's answers 0 to 4 are the long-remembered ones, and 495 short-lived ones follow. None
        // has expired yet when the test looks, so whatever is missing was dropped because newer
        // answers came.
        for (var number = 0; number < 500; number++) await Answer("Ann", number, TimeSpan.FromDays(number < 5 ? 90 : 1));

        // At 10,000 characters each, the 501 answers would take about five million. The range
        // allows roughly 50 to 200 of them, so it catches both a missing limit and one that
        // forgets too early.
        Assert.InRange(await database.Read(static connection => connection.One<long>("SELECT sum(length(answer)) FROM requests")), 500_000, 2_000_000);
        // Number 5 is the oldest short-lived answer and must be gone, while 450 and 499 are among
        // the newest 50. Bob's single answer is older than all of Ann's and stays, so the limit
        // counts per player. The tuple repeats player and number so that a failure shows which
        // case it was.
        foreach (var (player, number, isKept) in new[] { ("Bob", 0, true), ("Ann", 0, true), ("Ann", 4, true), ("Ann", 5, false), ("Ann", 450, true), ("Ann", 499, true) })
            Assert.Equal((player, number, isKept), (player, number, await store.FindAnswer(player, $"{number}") != null));

        async Task Answer(string id, int number, TimeSpan remembered)
        {
            // Loaded anew each time, because every save moves the revision on and the next one has
            // to present the current value. The request's text is the key under which FindAnswer
            // looks for the answer later.
            var stored = (await store.Load(id))!;
            var player = new Player(id, stored.State, Bench.Tables, null!, null!, TimeProvider.System, NullLogger.Instance) { Request = $"{number}" };
            await store.Save(player, stored.Revision, remembered, new Answer(new string('x', 10_000)));
        }
    }

    [Fact]
    public async Task A_damaged_file_is_noticed_and_yesterdays_copy_is_still_there()
    {
        await using (var database = new SqliteDatabase(File))
        {
            var state = PlayerStore.Pack(new PlayerState());
            for (var player = 0; player < 200; player++)
                await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ($1, $2)", $"{player}", state));
            // Ten days in a row make ten copies, of which the test expects seven to be left
            // further down.
            for (var day = 0; day < 10; day++) await database.KeepCopy(DateTimeOffset.UtcNow.AddDays(day));
        }
        using (var file = System.IO.File.OpenWrite(File))
        {
            // Puts zeros over 80 KB starting at byte 32,768. The beginning of the file stays
            // whole, so it still looks like a database, and the damage shows only when the pages
            // behind are read.
            file.Position = 8 * 4096;
            file.Write(new byte[20 * 4096]);
        }
        // The generous patience lets the check at opening read the whole file even on a slow
        // machine. The message has to name the folder with the copies, since that is where the
        // owner finds the way back.
        Assert.Matches($"damaged.*{File}.copies", Assert.Throws<InvalidOperationException>(() => new SqliteDatabase(File, patience: TimeSpan.FromMinutes(2))).Message);
        // A file that takes longer than this to be read through is opened all the same, and read through later.
        await using (var opened = new SqliteDatabase(File, patience: TimeSpan.Zero))
        {
            Task Change() => opened.Write(static connection => connection.Run("INSERT INTO events VALUES ('2026', 'Ann', '', '')"));
            // With no patience the opening did not find the damage, so the copy is the step that
            // reads the file through. It must make no copy of the broken file, and from then on
            // changes are refused.
            await opened.KeepCopy(DateTimeOffset.UtcNow.AddDays(20));
            Assert.Equal(Refusal.Damaged.Message, (await Assert.ThrowsAsync<Refusal>(Change)).Message);
        }

        var kept = Directory.GetFiles(File + ".copies");
        Assert.Equal(7, kept.Length);
        // The copies are named by date as year, month and day, so the greatest name is the newest
        // copy. It must hold all 200 players, which it could not if a copy of the damaged file had
        // been kept.
        System.IO.File.Copy(kept.Max()!, File, overwrite: true);
        await using (var restored = new SqliteDatabase(File))
            Assert.Equal(200, await restored.Read(connection => connection.One<long>("SELECT count(*) FROM players")));
        System.IO.File.WriteAllText(File, "This is a letter, and no database. It is long enough to look like one at first sight, which a short one would not.");
        Assert.Contains("damaged", Assert.Throws<InvalidOperationException>(() => new SqliteDatabase(File, patience: TimeSpan.FromMinutes(2))).Message);
    }

    [Fact]
    public async Task A_clock_that_was_ahead_costs_no_copy_of_today()
    {
        await using var database = new SqliteDatabase(File);
        var today = new DateTimeOffset(2026, 3, 10, 0, 0, 0, TimeSpan.Zero);
        await Join("Ann");
        // The first five days run from 8 to 12 March. The clock then leaps ahead, and days 30 to
        // 32 become 9 to 11 April.
        foreach (var day in (int[])[-2, -1, 0, 1, 2, 30, 31, 32]) await database.KeepCopy(today.AddDays(day));
        await Join("Bob");
        // The clock is right again. The copies for 10 and 11 March exist already and have to be
        // made anew, so that they include Bob.
        foreach (var day in (int[])[0, 1, 4]) await database.KeepCopy(today.AddDays(day));
        // Nine different dates were asked for and seven copies remain: 8 March and 9 April are
        // gone. Keeping simply the latest dates would instead let the April copies push out those
        // of the present. The range 5..10 cuts "03-09" out of "2026-03-09.db".
        Assert.Equal(["03-09", "03-10", "03-11", "03-12", "03-14", "04-10", "04-11"],
            Directory.GetFiles(File + ".copies").Select(static copy => Path.GetFileName(copy)[5..10]).Order());
        Assert.Equal(2, await Players("03-10"));
        // This copy was made under a later date, by a clock that was ahead. When its day comes, it is replaced.
        Assert.Equal(1, await Players("04-11"));
        await database.KeepCopy(today.AddDays(32));
        Assert.Equal(2, await Players("04-11"));

        async Task<long> Players(string day)
        {
            // A copy is a complete database and opens like the original. It is closed again right
            // after counting, so that a later KeepCopy can replace it.
            await using var copy = new SqliteDatabase(Path.Combine(File + ".copies", $"2026-{day}.db"));
            return await copy.Read(connection => connection.One<long>("SELECT count(*) FROM players"));
        }

        Task Join(string player) => database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ($1, $2)", player, new byte[1]));
    }

    /// <summary>Further changes would be gone as soon as the file's owner goes back to a copy.</summary>
    [Fact]
    public async Task A_file_that_breaks_while_the_server_runs_takes_no_more_changes_and_drives_out_no_copy()
    {
        // 200 states of 1000 bytes fill enough pages that the second half of the file holds
        // players, while what Change needs is still readable after the damage.
        await using (var database = new SqliteDatabase(File))
            for (var player = 0; player < 200; player++)
                await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ($1, $2)", $"{player}", new byte[1000]));
        await using var running = new SqliteDatabase(File, patience: TimeSpan.FromMinutes(2));
        await Change();
        // Sharing is allowed for reading and writing because the running database still has the
        // file open.
        using (var file = new FileStream(File, FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
        {
            file.Position = file.Length / 2;
            file.Write(new byte[file.Length / 2]);
        }
        // The damage is noticed only when that part of the file is read.
        await Change();
        // Adding up the lengths visits every player and so runs into the zeros. The same Change
        // that succeeded a moment ago is refused afterwards, so the database has to remember that
        // damage was found.
        Assert.Equal(BackendErrorCode.StorageDamaged, (await Assert.ThrowsAsync<Refusal>(
            () => running.Read(static connection => connection.One<long>("SELECT sum(length(state)) FROM players")))).Code);
        Assert.Equal(BackendErrorCode.StorageDamaged, (await Assert.ThrowsAsync<Refusal>(Change)).Code);
        // The copy is skipped quietly. No copy existed before, so a missing folder proves that
        // none was made of the broken file.
        await running.KeepCopy(DateTimeOffset.UtcNow);
        Assert.False(Directory.Exists(File + ".copies"));

        Task Change() => running.Write(static connection => connection.Run("INSERT INTO events VALUES ('2026', 'Ann', '', '')"));
    }

    /// <summary>The codes are PostgreSQL's for damaged data, a missing right and a missing table.</summary>
    [Theory, InlineData("XX001"), InlineData("42501"), InlineData("42P01")]
    public async Task A_shared_database_that_cannot_be_read_is_damaged_too(string state)
    {
        await using var database = new PostgresDatabase(Postgres.NewDatabase());
        // Raising the bare code makes PostgreSQL report the error without anything being broken,
        // so the test covers how codes are turned into refusals.
        Assert.Equal(BackendErrorCode.StorageDamaged, (await Assert.ThrowsAsync<Refusal>(
            () => database.Read(connection => connection.Run($"DO $$ BEGIN RAISE SQLSTATE '{state}'; END $$")))).Code);
    }

    [Fact]
    public async Task The_first_copy_is_made_when_there_is_a_player_and_holds_no_sessions()
    {
        await using var database = new SqliteDatabase(File);
        // Without a player there is nothing worth keeping, and not even the folder may appear.
        await database.KeepCopy(DateTimeOffset.UtcNow);
        Assert.False(Directory.Exists(File + ".copies"));
        await database.Write(static connection => connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1)", PlayerStore.Pack(new PlayerState())));
        await new Sessions(database, TimeProvider.System).Begin("Ann");
        await database.KeepCopy(DateTimeOffset.UtcNow);
        // Moved out of the folder of copies and opened under another name, as an owner would who
        // goes back to it, while the first database stays open.
        System.IO.File.Move(Assert.Single(Directory.GetFiles(File + ".copies")), File + ".old");
        // A game that goes on with this copy has to sign in again, and then reads anew what its player has.
        await using var old = new SqliteDatabase(File + ".old");
        Assert.Equal((1, 0), (await Count("players"), await Count("sessions")));

        Task<long> Count(string table) => old.Read(connection => connection.One<long>($"SELECT count(*) FROM {table}"));
    }

    /// <summary>The database holds the clans' chats, and what proves who somebody is.</summary>
    [Fact]
    public async Task Nobody_else_on_the_computer_can_read_the_database_or_its_copies()
    {
        // Windows has no such file modes, and the calls that set and read them throw there.
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(File + ".copies");
        // Older versions left them open.
        var older = (string[])[File, Path.Combine(File + ".copies", "2026-01-01.db")];
        // Both files exist beforehand, empty and readable by everyone. SQLite takes an empty file
        // for a new database, so opening works, and the rights must be tightened on files that the
        // server did not create itself.
        foreach (var file in older)
        {
            System.IO.File.Create(file).Dispose();
            System.IO.File.SetUnixFileMode(file, Owner | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
        }
        await using var database = new SqliteDatabase(File);
        await database.Write(static connection => connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1)", PlayerStore.Pack(new PlayerState())));
        await database.KeepCopy(DateTimeOffset.UtcNow);
        var all = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        // SQLite keeps the -wal and -shm files beside an open database, and they hold or point to
        // the same data. Asking for them first makes sure that the check of all files really
        // covers them, so it has to run before the database is closed.
        Assert.Superset(new HashSet<string>([.. older, File + "-wal", File + "-shm"]), new HashSet<string>(all));
        Assert.All(all, static file => Assert.Equal(Owner, System.IO.File.GetUnixFileMode(file)));
    }

    [Fact]
    public async Task Expired_answers_are_deleted_even_when_there_is_no_room_for_a_copy()
    {
        await using var database = new SqliteDatabase(File);
        // A plain file with the folder's name makes it impossible to create the folder, so making
        // a copy fails.
        System.IO.File.WriteAllText(File + ".copies", "No folder can be made here.");
        await database.Write(connection => connection.Run("INSERT INTO requests (player, id, until, answer) VALUES ('Ann', '1', '2020-01-01', '')"));
        using var keeper = new Housekeeping(
            database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System), TimeProvider.System, NullLogger<Housekeeping>.Instance);
        await keeper.StartAsync(default);
        // Housekeeping works in the background, so the test asks every 10 ms until the expired row
        // is gone. If a failed copy ended the round before the deletion, the loop would run until
        // the test is cancelled.
        for (var left = 1L; left > 0; await Task.Delay(10, TestContext.Current.CancellationToken))
            left = await database.Read(connection => connection.One<long>("SELECT count(*) FROM requests"));
        await keeper.StopAsync(default);
    }

    [Fact]
    public async Task A_game_that_slept_for_days_still_learns_whether_its_player_has_gone_on_elsewhere()
    {
        var clock = new Bench();
        await using var database = new SqliteDatabase(File);
        var sessions = new Sessions(database, clock);
        // This session is begun but not used again before its time is up, like a game on a
        // sleeping computer.
        var asleep = await sessions.Begin("Ann");
        await Sleep(days: 3);
        Assert.Equal((null, SessionEnd.RanOut), (await sessions.PlayerOf(asleep), await sessions.EndOf(asleep)));
        var elsewhere = await sessions.Begin("Ann");
        // Using the new session, not just beginning it, makes it the one that replaces the others.
        Assert.Equal("Ann", await sessions.PlayerOf(elsewhere));
        await Sleep(days: 20);
        // After 23 days the first session must still be known, and its end is now told as replaced
        // instead of run out. The second has merely run out, as nobody came after it.
        Assert.Equal((SessionEnd.Replaced, SessionEnd.RanOut), (await sessions.EndOf(asleep), await sessions.EndOf(elsewhere)));

        Task Sleep(int days)
        {
            clock.Now = clock.Now.AddDays(days);
            // Tidying after each leap shows that it leaves ended sessions in place long enough to
            // tell how they ended.
            return sessions.Tidy();
        }
    }

    [Fact]
    public async Task A_player_who_signs_in_without_end_fills_no_disk_and_ends_nobody_elses_session()
    {
        const int Kept = 1000;
        var clock = new Bench();
        await using var database = new SqliteDatabase(File);
        var sessions = new Sessions(database, clock);
        var (bobs, all) = (new List<string>(), new List<string>());
        // Bob's two sessions are older than all of Ann's. A limit counted over all players would
        // therefore throw his out first.
        for (var computer = 0; computer < 2; computer++)
        {
            bobs.Add(await sessions.Begin("Bob"));
            Assert.Equal("Bob", await sessions.PlayerOf(bobs[^1]));
        }
        // The clock moves 5 ms per session so that their order is certain. With 1050 begun and
        // 1000 kept, numbers 0 to 49 are dropped.
        for (var number = 0; number < Kept + 50; number++, clock.Now = clock.Now.AddMilliseconds(5))
        {
            all.Add(await sessions.Begin("Ann"));
            // Some sessions are used, and take the place of all before them.
            if (number % 100 == 0) Assert.Equal("Ann", await sessions.PlayerOf(all[^1]));
        }
        Assert.Equal(Kept, await database.Read(static connection => connection.One<long>("SELECT count(*) FROM sessions WHERE player = 'Ann'")));
        // Number 10 is among the dropped ones and no longer known. Number 60 is still stored, but
        // number 100 and later ones were used after it and took its place.
        Assert.Equal((SessionEnd.Unknown, SessionEnd.Replaced), (await sessions.EndOf(all[10]), await sessions.EndOf(all[60])));
        Assert.Equal("Ann", await sessions.PlayerOf(all[^1]));
        Assert.Equal((SessionEnd.Replaced, "Bob"), (await sessions.EndOf(bobs[0]), await sessions.PlayerOf(bobs[1])));
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Of_two_games_whose_first_requests_come_at_once_only_one_goes_on(bool shared)
    {
        await using IDatabase database = shared ? new PostgresDatabase(Postgres.NewDatabase()) : new SqliteDatabase(File);
        var sessions = new Sessions(database, TimeProvider.System);
        for (var round = 0; round < 5; round++)
        {
            // Neither session has been used yet, so both are still able to become the player's
            // one.
            string[] games = [await sessions.Begin("Ann"), await sessions.Begin("Ann")];
            // Forty requests, alternating between the two games, run on the thread pool. The first
            // to arrive must settle it for good, and several rounds give the race more chances to
            // go wrong.
            await Task.WhenAll(Enumerable.Range(0, 40).Select(number => Task.Run(async () => await sessions.PlayerOf(games[number % 2]))));
            // Which game wins is left open. Null sorts as the smallest value, so descending order
            // puts the winner first either way.
            Assert.Equal(["Ann", null], new[] { await sessions.PlayerOf(games[0]), await sessions.PlayerOf(games[1]) }.OrderDescending());
        }
    }

    [Fact]
    public async Task A_secret_that_could_not_be_read_once_is_read_again()
    {
        await using var database = new SqliteDatabase(File);
        var secrets = new Secrets(database, new BackendOptions { Database = File });
        // With its table renamed the key cannot be read. A failure that was remembered instead of
        // the key would make the next request fail too, although the table is back.
        await Rename("secrets", "away");
        await Assert.ThrowsAnyAsync<Exception>(() => secrets.LastingKey);
        await Rename("away", "secrets");
        var key = await secrets.LastingKey;
        Assert.Equal(key, await secrets.LastingKey);
        // A second instance has nothing in memory, so an equal key must come from the database.
        Assert.Equal(key, await new Secrets(database, new BackendOptions { Database = File }).LastingKey);

        Task Rename(string from, string to) => database.Write(connection => connection.Run($"ALTER TABLE {from} RENAME TO {to}"));
    }

    [Fact]
    public async Task Two_names_of_one_file_are_one_database()
    {
        await using var first = new SqliteDatabase(File);
        // The targets are relative to the folder, and the second link leads to the first.
        // Comparing paths, or following a single link, would miss that both names end at the open
        // file.
        System.IO.File.CreateSymbolicLink(Path.Combine(folder, "link.db"), "orvo.db");
        System.IO.File.CreateSymbolicLink(Path.Combine(folder, "link of a link.db"), "link.db");
        Assert.Contains("Another server", Assert.Throws<InvalidOperationException>(() => new SqliteDatabase(Path.Combine(folder, "link of a link.db"))).Message);
    }

    /// <summary>Each change takes the highest number and adds the next; every third one fails after that.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task Changes_at_the_same_time_come_out_as_if_one_after_another(bool shared)
    {
        var place = shared ? Postgres.NewDatabase() : File;
        await using IDatabase here = shared ? new PostgresDatabase(place) : new SqliteDatabase(place);
        // A second server's view of the same PostgreSQL database, used by the even numbers. The
        // file has no such counterpart, because it admits one SqliteDatabase at a time.
        await using var there = shared ? new PostgresDatabase(place) : null;
        await Task.WhenAll(Enumerable.Range(0, 90).Select(async number =>
        {
            var change = (there != null && number % 2 == 0 ? there : here).Write(async connection =>
            {
                var last = await connection.One<long>("SELECT max(value) FROM statistics WHERE name = 'number'");
                // The player's name ends in a zero character, which PostgreSQL's text type cannot
                // hold, so the shared case also shows that such a value does not make the change
                // fail. On an empty table the highest number counts as 0, and the first row gets
                // 1.
                await connection.Run("INSERT INTO statistics (name, player, value) VALUES ('number', $1, $2)", $"{number}\0", last + 1);
                return number % 3 == 0 ? throw new Refusal("No.") : last;
            });
            if (number % 3 == 0) await Assert.ThrowsAsync<Refusal>(() => change);
            else await change;
        }));
        var numbers = await here.Read(connection => connection.All("SELECT value FROM statistics ORDER BY value", row => row.GetInt32(0)));
        // Of 90 changes the 30 divisible by three fail after their insert, which leaves 60. Two
        // changes that read the same maximum would give a number twice, and a failed insert that
        // was not undone would give one too many.
        Assert.Equal(Enumerable.Range(1, 60), numbers);
    }

    [Fact]
    public async Task Servers_that_start_together_share_one_set_of_tables()
    {
        var place = Postgres.NewDatabase();
        // All five may find the database empty and set about creating the tables, and none may
        // fail because another was quicker.
        var servers = await Task.WhenAll(Enumerable.Range(0, 5).Select(_ => Task.Run(() => new PostgresDatabase(place))));
        await servers[0].Write(connection => connection.Run("INSERT INTO version VALUES (1000)"));
        Assert.Contains("newer server", Assert.Throws<InvalidOperationException>(() => new PostgresDatabase(place)).Message);
        foreach (var server in servers) await server.DisposeAsync();
    }

    /// <summary>For a server whose clock is late, the database's clock is ahead.</summary>
    [Fact]
    public async Task Passes_are_dated_by_the_clock_that_all_servers_share()
    {
        var cancel = TestContext.Current.CancellationToken;
        var place = Postgres.NewDatabase();
        // The function adds five minutes to the real clock. It names pg_catalog for the inner
        // call, as it would otherwise find itself. PostgreSQL searches pg_catalog first unless the
        // path lists it, so the server's setting names it after the schema "ahead".
        await using (var database = new PostgresDatabase(place))
            await database.Write(static connection => connection.Run(
                """
                CREATE SCHEMA ahead;
                CREATE FUNCTION ahead.clock_timestamp() RETURNS timestamptz LANGUAGE sql
                    AS 'SELECT pg_catalog.clock_timestamp() + make_interval(mins => 5)';
                """));
        await using var server = OrvoServer.Build([
            "--urls", "http://127.0.0.1:0", "--Rooms:Address", "127.0.0.1", "--Voice:Address", "127.0.0.1",
            "--Backend:Database", $"{place};Search Path=ahead,pg_catalog"], inside: true);
        await server.StartAsync(cancel);
        foreach (var service in new DatagramService[] { server.Services.GetRequiredService<RoomService>(), server.Services.GetRequiredService<VoiceRelay>() })
        {
            // The third part of a pass is the time when it was given.
            var given = new DateTime(Convert.ToInt64(service.Admit("Ann").Split('\t')[2], 16), DateTimeKind.Utc);
            Assert.InRange((given - DateTime.UtcNow).TotalMinutes, 4, 6);
        }
        await server.StopAsync(cancel);
    }

    /// <summary>As when the database is started again: the cut may come before, while or after a change is stored.</summary>
    [Fact]
    public async Task A_change_is_stored_once_when_the_line_to_the_database_is_cut()
    {
        const int FewestChanges = 20, Cuts = 4;
        var place = Postgres.NewDatabase();
        await using var database = new PostgresDatabase(place);
        await using var scissors = new PostgresDatabase(place);
        var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
        var beginner = PlayerStore.Pack(new PlayerState());
        for (var number = 0; number < 10; number++)
            await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ($1, $2)", $"{number}", beginner));
        var cuts = 0L;
        var changing = Task.WhenAll(Enumerable.Range(0, 10).Select(async number =>
        {
            var change = 0;
            // However quick the machine is, something has to be under way when the line is cut.
            for (; change < FewestChanges || Interlocked.Read(ref cuts) < Cuts; change++)
                while (await store.FindAnswer($"{number}", $"{change}") == null) await Change($"{number}", $"{change}");
            return (Changes: change, (await store.Load($"{number}"))!.Revision);
        }));
        // Stops early if the changes have already ended, for instance by a failure, which the
        // await further down then reports.
        while (!changing.IsCompleted && cuts < Cuts)
        {
            // Ends one randomly chosen connection to this database that is busy, but not the one
            // asking. If none is busy the count is 0, and that try is not counted as a cut.
            var cut = await scissors.Read(connection => connection.One<long>(
                """
                SELECT count(pg_terminate_backend(pid)) FROM (
                    SELECT pid FROM pg_stat_activity
                    WHERE datname = current_database() AND state <> 'idle' AND pid <> pg_backend_pid() ORDER BY random() LIMIT 1) busy
                """));
            Interlocked.Add(ref cuts, cut);
            await Task.Delay(100, TestContext.Current.CancellationToken);
        }
        // Revisions begin at 0 and each stored change adds one. A player with 25 changes must
        // stand at 25: a change stored twice would make it 26, a lost one 24.
        Assert.All(await changing, static player => Assert.Equal(player.Changes, player.Revision));

        async Task Change(string id, string request)
        {
            var stored = (await store.Load(id))!;
            var player = new Player(id, stored.State, Bench.Tables, null!, null!, TimeProvider.System, NullLogger.Instance) { Request = request };
            // A cut may surface here as an exception that does not tell whether the change was
            // stored, so it is ignored and the caller looks for the answer. The load above is not
            // covered by this: reads have to get over a cut by themselves.
            await Record.ExceptionAsync(() => store.Save(player, stored.Revision, TimeSpan.FromDays(1), new Answer(null)));
        }
    }

    [Fact]
    public async Task A_gift_arrives_although_the_server_that_carried_it_died_and_its_sender_stays_away()
    {
        var gift = new GiftData { senderId = "Ann", recipientId = "Bob", giftId = "donategold_1", instanceId = "7" };
        await using (var database = new SqliteDatabase(File))
        {
            var beginner = PlayerStore.Pack(new PlayerState());
            await database.Write(connection => connection.Run("INSERT INTO players (id, state) VALUES ('Ann', $1), ('Bob', $1)", beginner));
            // Another sender can't be read any more, and must not hold up the rest.
            await database.Write(connection => connection.Run("INSERT INTO players (id, state, telling) VALUES ('Abe', $1, 1)", "broken"u8.ToArray()));
            var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
            var parcel = new Message { Id = "1", To = "Bob", Operation = NewsHandler.Gift.Path, Argument = ContractJson.Write(gift) };
            // Stores the gift in Ann's outbox and closes the database before anything is
            // delivered, which is how a server leaves it that dies at this moment.
            await store.Save(Subject(new PlayerState { Outbox = [parcel] }), 0, TimeSpan.Zero, new Answer(null));
        }
        await using (var server = OrvoServer.Start(folder))
        {
            await server.Ready;
            // Looks from outside, over its own connection, whether Ann's row still waits to be
            // told, for up to 400 times 50 ms, about 20 seconds. It asks for Ann alone, because
            // Abe's broken row may stay marked.
            for (var tries = 0; Sql("SELECT count(*) FROM players WHERE telling = 1 AND id = 'Ann'") is not 0L && tries < 400; tries++)
                await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        await using (var database = new SqliteDatabase(File))
        {
            var store = new PlayerStore(database, new Sessions(database, TimeProvider.System), new Meetings(TimeProvider.System));
            // Exactly one gift shows that it came and came once, and the empty outbox below shows
            // that it will not be sent again.
            Assert.Equal("7", Assert.Single((await store.Load("Bob"))!.State.Gifts).instanceId);
            Assert.Empty((await store.Load("Ann"))!.State.Outbox);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Written_messages_are_kept_for_a_month(bool shared)
    {
        await using var database = Open(shared);
        var archive = new ChatArchive(database);
        var today = DateTimeOffset.UtcNow;
        // The old message is the last one written to its clan. It has to be gone even though
        // nothing new is ever kept there.
        await archive.Keep("closed", "ann", "long ago", today.AddDays(-31));
        for (var message = 1; message < 100; message++) await archive.Keep("clan7", "ann", $"{message}", today);
        Assert.Empty(await archive.Read("closed", 200, null, null));
        // 99 messages are fewer than the 200 asked for, so a missing one was lost and not cut off
        // by the limit.
        Assert.Equal(99, (await archive.Read("clan7", 200, null, null)).Count);
    }

    /// <summary>
    /// Stands for Ann in every case, so it suits tests that store her row. The two nulls are
    /// services that saving a player gets by without, as these tests show.
    /// </summary>
    private static Player Subject(PlayerState state) =>
        new("Ann", state, Bench.Tables, null!, null!, TimeProvider.System, NullLogger.Instance);

    /// <summary>
    /// Goes to the file directly, without the versions, checks and locking of SqliteDatabase, and
    /// so can prepare files that it would not create. Values are bound in order to $1, $2 and so
    /// on. The result is the first column of the first row, or null if the command returns no rows.
    /// </summary>
    private object? Sql(string command, params object[] values)
    {
        // Without pooling the file is really closed on disposal. A pooled connection would keep it
        // open while the test goes on to reopen or delete it.
        using var connection = new SqliteConnection($"Data Source={File};Pooling=false");
        connection.Open();
        using var sql = connection.CreateCommand();
        sql.CommandText = command;
        for (var i = 0; i < values.Length; i++) sql.Parameters.AddWithValue($"${i + 1}", values[i]);
        return sql.ExecuteScalar();
    }
}
