using Orvo.Server.Cluster;
using Orvo.Server.Hub;

namespace Orvo.Tests.Server.Hub;

public sealed class PresenceTests
{
    [Fact]
    public void Every_server_knows_who_has_the_game_open_even_one_that_starts_later_until_the_player_or_his_server_is_gone()
    {
        var wires = new Dictionary<string, Wire>();
        var first = Open("first");
        first.Note("ann", isHere: true);
        first.Note("bob", isHere: true);
        var second = Open("second");
        second.Note("cat", isHere: true);
        Assert.Equal(["bob", "cat"], first.Others("ann").Order());
        Assert.Equal(["bob", "cat"], second.Others("ann").Order());

        first.Note("bob", isHere: false);
        Assert.Equal(["ann"], second.Others("cat"));
        wires["second"].Lose("first");
        Assert.Empty(second.Others("cat"));

        Presence Open(string name)
        {
            var others = wires.Keys.ToArray();
            var presence = new Presence(wires[name] = new Wire(name, wires));
            foreach (var other in others)
            {
                wires[other].Meet(name);
                wires[name].Meet(other);
            }
            return presence;
        }
    }

    private sealed class Wire(string name, Dictionary<string, Wire> all) : INeighbours
    {
        private Action<string, object>? taker;

        public event Action<string>? Came;
        public event Action<string>? Gone;

        public string Own => name;
        public bool IsAlone => all.Count < 2;

        public void Tell(object news, string? server = null)
        {
            foreach (var other in all.Values)
                if (other != this && (server is null || other.Own == server)) other.taker!(Own, news);
        }

        public void Hear<T>(Action<string, T> take) => taker = (server, news) => take(server, (T)news);

        public void Meet(string server) => Came?.Invoke(server);

        public void Lose(string server) => Gone?.Invoke(server);
    }
}
