using Orvo.Contract.Rooms;
using Orvo.Game.Match.Cars;

namespace Orvo.Tests.Game.Match;

/// <summary>Where a car was, as far as a game has heard. By that it judges whether the car can have touched another one.</summary>
public sealed class CarTrailTests
{
    /// <summary>Metres at which two cars are believed to have met.</summary>
    private const float Touch = 25;

    /// <summary>For how many seconds after a touch a car must not leap away.</summary>
    private const double Stay = 2;

    /// <summary>Metres beyond which a car counts as having leaped away.</summary>
    private const float Leap = 25;

    [Fact]
    public void After_a_hang_the_trail_still_knows_where_the_car_was()
    {
        var trail = new CarTrail();
        // It drives 20 m/s, hangs for five seconds, and drives on: all of this is heard at once.
        for (var at = 0.0; at < 14; at += 0.125)
            if (at is <= 4 or >= 9) trail.Add(at, new Vector3((float)(20 * at), 0, 0), new Vector3(20, 0, 0));

        Assert.Equal(4, trail.HeardBefore(8), 3);
        Assert.Equal(12, trail.HeardBefore(12), 3);
        Assert.Equal(0, trail.DistanceTo(new Vector3(60, 0, 0), 3), 3);
        Assert.Equal(180, trail.DistanceTo(new Vector3(60, 0, 0), 12), 3);
    }

    /// <summary>A player says that he is beside another car, and then nothing for a while.</summary>
    /// <param name="speed">How fast he drives away from it, in metres a second.</param>
    /// <param name="heard">For how many seconds after the touch he is still heard of.</param>
    /// <param name="silence">For how many seconds he is not.</param>
    /// <param name="away">How many metres from the other car he is then, as before the touch.</param>
    [Theory]
    [InlineData(0, 0, 2.2, 200, true), InlineData(0, 1.5, 2.2, 200, true), InlineData(0, 0, 7, 500, true)]
    [InlineData(60, 0, 2.2, 170, false), InlineData(60, 1.5, 7, 600, false)]
    public void A_car_that_falls_silent_after_a_touch_is_judged_by_how_far_it_can_have_driven(float speed, double heard, double silence, float away, bool isTakenBack)
    {
        const double Touched = 5.2;
        var trail = new CarTrail();
        for (var at = 0.0; at < 5; at += 0.125) trail.Add(at, new Vector3(away, 0, 0), Vector3.Zero);
        for (var at = 5.0; at <= Touched + heard; at += 0.125) trail.Add(at, new Vector3(speed * (float)(at - 5), 0, 0), new Vector3(speed, 0, 0));
        trail.Add(Touched + heard + silence, new Vector3(away, 0, 0), Vector3.Zero);
        Assert.Equal(isTakenBack, trail.LeaptFrom(Vector3.Zero, Touched, Touched + Stay) > Leap);
    }

    /// <summary>Four cars chase each other over an arena. Their lines lose every twentieth datagram, and break for up to six seconds.</summary>
    /// <param name="arePutBack">Now and then the game puts somebody who has touched another back to where he came from.</param>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(323, true)]
    public void A_touch_in_one_players_game_is_believed_by_all(int seed, bool arePutBack = false)
    {
        var match = new Chase(seed, arePutBack);
        for (var i = 0; i < 300_000; i++) match.Step();
        Assert.InRange(match.Touches, 400, int.MaxValue);
        Assert.Empty(match.Refused);
        Assert.Empty(match.TakenBack);
    }

    /// <summary>Cars, lines and what each game knows of the others, without anything else of a match.</summary>
    private sealed class Chase(int seed, bool arePutBack)
    {
        private const int Cars = 4;
        private const double Frame = 0.025, Tick = 0.125, Delay = 0.1;
        // The arena's radius, a car's top speed, acceleration and grip, and how near it must come to touch another one.
        private const float Arena = 150, Top = 50, Gain = 10, Grip = 12, Bumper = 5;

        private readonly Random dice = new(seed);
        private readonly Driver[] drivers = [.. Enumerable.Range(0, Cars).Select(static i => new Driver(new Vector3(40 * i - 60, 0, 0)))];
        private readonly List<(double At, Action Deed)> mail = [];
        private int holder, frames;

        public int Touches { get; private set; }
        public List<string> Refused { get; } = [];
        public List<string> TakenBack { get; } = [];
        private double Now => frames * Frame;

        public void Step()
        {
            frames++;
            for (var i = 0; i < Cars; i++) Drive(i);
            if (frames % (int)(Tick / Frame) == 0)
                for (var i = 0; i < Cars; i++) Tell(i);
            foreach (var (_, deed) in mail.Where(letter => letter.At <= Now).ToArray()) deed();
            mail.RemoveAll(letter => letter.At <= Now);
            Catch();
            Judge();
            Watch();
        }

        private void Drive(int i)
        {
            var car = drivers[i];
            // Every twelve seconds or so a player's line breaks.
            if (Now > car.GoodAt && dice.NextDouble() < Frame / 12) (car.CutAt, car.GoodAt) = (Now, Now + 0.5 + 5.4 * dice.NextDouble());
            if (Now > car.NextGoal || Vector3.Distance(car.Place, car.Goal) < 10)
                (car.NextGoal, car.Goal) = (Now + 3, new Vector3(dice.NextSingle() * 2 - 1, 0, dice.NextSingle() * 2 - 1) * Arena);
            // All chase the one who has the crown, as far as they see him.
            if (i != holder && car.Courses[holder].IsKnown) car.Goal = car.Courses[holder].At(Now).Position;
            var (speed, wish) = (car.Speed.Length(), Vector3.Normalize(car.Goal - car.Place + 0.01f * Vector3.UnitX));
            var ahead = speed > 1 ? car.Speed / speed : wish;
            var aside = wish - Vector3.Dot(wish, ahead) * ahead;
            var force = (speed < Top ? Gain : 0) * ahead + (aside.Length() > 0.01f ? Grip * Vector3.Normalize(aside) : Vector3.Zero);
            car.Speed += force * (float)Frame;
            if (car.Speed.Length() > Top) car.Speed *= Top / car.Speed.Length();
            car.Place += car.Speed * (float)Frame;
            if (frames % (int)(1 / Frame) == 0) (car.Stood, car.StoodBefore) = (car.Place, car.Stood);
            if (Now > car.PutBackAt) (car.Place, car.Speed, car.PutBackAt) = (car.StoodBefore, Vector3.Zero, double.PositiveInfinity);
            // A wall throws it back, and now and then one stands in the way.
            if (car.Place.Length() > Arena && Vector3.Dot(car.Place, car.Speed) > 0) car.Speed = -0.4f * car.Speed;
            else if (dice.NextDouble() < Frame / 20) car.Speed = Vector3.Zero;
        }

        private void Tell(int i)
        {
            var (sender, at) = (drivers[i], Now);
            var state = new CarState { Position = sender.Place, Rotation = Quaternion.Identity, Velocity = sender.Speed };
            sender.Trails[i].Add(at, sender.Place, sender.Speed);
            for (var j = 0; j < Cars; j++)
            {
                if (j == i || IsCut(i) || dice.NextDouble() < 0.05) continue;
                var to = j;
                mail.Add((at + Delay + 0.05 * dice.NextDouble(), Arrive));

                void Arrive()
                {
                    if (IsCut(to) || dice.NextDouble() < 0.05 || drivers[to].HeardAt[i] >= at) return;
                    drivers[to].HeardAt[i] = at;
                    drivers[to].Heard.Add(at);
                    drivers[to].Trails[i].Add(at, state.Position, state.Velocity);
                    drivers[to].Courses[i].Hear(state, at);
                }
            }
        }

        private void Catch()
        {
            for (var i = 0; i < Cars; i++)
            {
                var (thief, wearer) = (drivers[i], drivers[i].Courses[holder]);
                if (i == holder || Now < thief.WaitsUntil || !wearer.IsKnown || wearer.IsLost(Now)) continue;
                if (Vector3.Distance(wearer.At(Now).Position, thief.Place) > Bumper) continue;
                var (at, before) = (Now, holder);
                drivers[before].WaitsUntil = thief.WaitsUntil = Now + 5;
                Touches++;
                holder = i;
                thief.PutBackAt = arePutBack && dice.NextDouble() < 0.3 ? Now + Stay + 5 * dice.NextDouble() : double.PositiveInfinity;
                thief.Meetings.Add((i, thief.Trails[before].PlaceAt(at), at));
                // Messages that must arrive are repeated until they do.
                for (var j = 0; j < Cars; j++)
                    if (j != i) drivers[j].Claims.Add((i, before, at));
                return;
            }
        }

        private void Judge()
        {
            for (var j = 0; j < Cars; j++)
                drivers[j].Claims.RemoveAll(claim =>
                {
                    var (thief, wearer) = (drivers[j].Trails[claim.Thief], drivers[j].Trails[claim.Wearer]);
                    if (Now < claim.At + 2 * Delay || IsCut(j) || IsCut(claim.Thief) || thief.IsHidden(claim.At)) return false;
                    var apart = thief.DistanceTo(wearer, claim.At, drivers[j].Heard);
                    if (apart > Touch) Refused.Add($"{claim.At:0.0} s: {claim.Thief} was {apart:0} m from {claim.Wearer} for {j}");
                    drivers[j].Meetings.Add((claim.Thief, wearer.PlaceAt(claim.At), claim.At));
                    return true;
                });
        }

        private void Watch()
        {
            for (var j = 0; j < Cars; j++)
                drivers[j].Meetings.RemoveAll(meeting =>
                {
                    var (trail, until) = (drivers[j].Trails[meeting.Thief], meeting.At + Stay);
                    var leapt = trail.LeaptFrom(meeting.Place, meeting.At, until);
                    if (leapt > Leap) TakenBack.Add($"{meeting.At:0.0} s: {meeting.Thief} leapt {leapt:0} m for {j}");
                    return leapt > Leap || trail.HeardBefore(Now) >= until;
                });
        }

        private bool IsCut(int i) => Now >= drivers[i].CutAt && Now < drivers[i].GoodAt;

        private sealed class Driver(Vector3 place)
        {
            public Vector3 Place { get; set; } = place;
            public Vector3 Speed { get; set; }
            public Vector3 Goal { get; set; }
            public double NextGoal { get; set; }
            public double CutAt { get; set; }
            public double GoodAt { get; set; }
            public double WaitsUntil { get; set; }
            public CarTrail[] Trails { get; } = [.. Enumerable.Range(0, Cars).Select(static _ => new CarTrail())];
            public CarCourse[] Courses { get; } = [.. Enumerable.Range(0, Cars).Select(static _ => new CarCourse())];
            public double[] HeardAt { get; } = new double[Cars];
            public Hearing Heard { get; } = new();
            public List<(int Thief, int Wearer, double At)> Claims { get; } = [];
            public List<(int Thief, Vector3 Place, double At)> Meetings { get; } = [];
            public Vector3 Stood { get; set; } = place;
            public Vector3 StoodBefore { get; set; } = place;
            public double PutBackAt { get; set; } = double.PositiveInfinity;
        }
    }
}
