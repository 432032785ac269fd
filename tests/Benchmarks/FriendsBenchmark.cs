using System.Diagnostics;
using System.Globalization;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Four games, each a process of its own, in one room: one player gets out, walks, dances and rides along with another, a fourth comes late, the driver
/// quits. After each step it prints how many seconds pass until all see the same people doing the same in the same places.
/// </summary>
internal sealed class FriendsBenchmark : Benchmark
{
    // Metres between two sights of the same place, and seconds until a step has failed.
    private const float Near = 0.6f;
    private const double Patience = 180;

    public override string Name => "friends";

    public override void Run(Action<string, double> print)
    {
        using var service = new RoomService(NullLogger<RoomService>.Instance, TimeProvider.System);
        service.Start(0, IPAddress.Loopback);
        var friends = new List<Friend>();
        try
        {
            for (var i = 0; i < 3; i++) Come();
            // The room numbers its players from 1.
            Agree("meet", "1 drives", "2 drives", "3 drives");
            var (driver, rider) = (friends[0], friends[1]);
            rider.Tell("walk");
            Agree("get.out", "1 drives", "2 walks", "3 drives");
            Go(rider, 2);
            Agree("walk", "1 drives", "2 walks", "3 drives");
            rider.Tell("dance");
            Agree("dance", "1 drives", "2 dances", "3 drives");
            rider.Tell("ride");
            Agree("ride", "1 drives", "2 rides-with-1", "3 drives");
            Go(driver, 1.5);
            Agree("drive", "1 drives", "2 rides-with-1", "3 drives");
            Come();
            Agree("late", "1 drives", "2 rides-with-1", "3 drives", "4 drives");
            driver.Tell("leave");
            Agree("quit", "2 walks", "3 drives", "4 drives");
        }
        finally
        {
            foreach (var friend in friends) friend.End();
        }

        void Come()
        {
            friends.Add(new Friend(friends.Count, service));
            while (!friends[^1].HasTold) Thread.Sleep(100);
        }

        // Waits until all see these people doing this.
        void Agree(string step, params string[] people)
        {
            var watch = Stopwatch.StartNew();
            while (!AllSee(people) && watch.Elapsed.TotalSeconds < Patience) Thread.Sleep(200);
            print(step + ".s", watch.Elapsed.TotalSeconds);
            if (watch.Elapsed.TotalSeconds < Patience) return;
            foreach (var friend in friends) Console.WriteLine(friend.Sight);
        }

        bool AllSee(string[] people)
        {
            var sights = friends.Where(static friend => !friend.IsGone).Select(static friend => friend.Sight.Split(';')).ToList();
            return sights.TrueForAll(sight => sight.Length == people.Length
                && people.Zip(sight).All(static one => one.Second.StartsWith(one.First + " "))
                && sight.Zip(sights[0]).All(static one => Vector2.Distance(PlaceOf(one.First), PlaceOf(one.Second)) < Near));
        }
    }

    private static void Go(Friend friend, double seconds)
    {
        friend.Tell("go");
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        friend.Tell("stop");
    }

    private static Vector2 PlaceOf(string person)
    {
        var words = person.Split(' ');
        return new(float.Parse(words[2], CultureInfo.InvariantCulture), float.Parse(words[3], CultureInfo.InvariantCulture));
    }

    private sealed class Friend(int number, RoomService service) : Guest(FriendBenchmark.Only, number, service)
    {
        /// <summary>What he saw last: whom, doing what, and where.</summary>
        public string Sight { get; private set; } = "";
        public override bool HasTold => Sight.Length > 0;

        protected override void Hear(string line) => Sight = line;
    }
}
