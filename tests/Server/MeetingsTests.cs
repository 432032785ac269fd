/*
 * Lets Meetings objects on joined wires count how long players drive together, and checks that a
 * server which joins late ends up with the same total as the others.
 */
using Orvo.Server;
using Orvo.Tests.Server.Backend;

namespace Orvo.Tests.Server;

public sealed class MeetingsTests
{
    /// <summary>Each of the other servers tells it the same times, which count once.</summary>
    [Fact]
    public void A_server_that_starts_later_knows_how_long_players_have_driven_together()
    {
        var (clock, wires) = (new Bench(), new Dictionary<string, Wire>());
        var begun = clock.GetUtcNow();
        List<Meetings> servers = [Open("first"), Open("second")];
        Drive(8);
        clock.Now = clock.Now.AddHours(1);
        Drive(4);
        servers.Add(Open("third"));
        Assert.False(servers[2].IsAlone("ann"));
        Drive(1);
        // The sum is 8 + 4 + 1 steps. The third server was told of the first 12 by two servers and
        // must not make 24 of them, and the idle hour adds nothing. Only the first server is given
        // attendance; the others learn it by wire.
        Assert.All(servers, server => Assert.Equal(13 * Meetings.Step, server.DrivenWithOthers("ann", begun)));

        void Drive(int steps)
        {
            for (; steps > 0; steps--)
            {
                clock.Now += Meetings.Step;
                servers[0].Attend(["ann", "bob"], ["ann", "bob"]);
            }
        }

        Meetings Open(string name)
        {
            var meetings = new Meetings(clock, wires[name] = new Wire(name, wires));
            wires[name].Join();
            return meetings;
        }
    }
}
