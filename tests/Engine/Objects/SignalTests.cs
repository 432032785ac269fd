/*
 * Tests listeners that are tied to an owner, both on the engine's signals and on an R3 reactive
 * property. Listeners write what they are told into the shared list, and Told compares that list
 * with the expected words and empties it, so each call covers what was heard since the one before.
 */
using R3;

namespace Orvo.Tests.Engine.Objects;

/// <summary>Listeners to something that outlives them.</summary>
public sealed class SignalTests : FreshGame
{
    private readonly Signal<int> signal = new();
    private readonly ReactiveProperty<int> value = new(1);
    private readonly List<string> heard = [];

    [Fact]
    public void A_listener_hears_while_he_is_hidden_and_ends_with_his_owner()
    {
        var owner = new SceneObject("Owner").Add<Quiet>();
        signal.Add(owner, told => heard.Add($"always {told}"));
        signal.RefreshWhileShown(owner, () => heard.Add("shown"));
        value.RefreshWhileShown(owner, now => heard.Add($"value {now}"));
        Told("shown", "value 1");

        signal.Raise(1);
        value.Value = 2;
        Told("always 1", "shown", "value 2");

        owner.Object.Active = false;
        signal.Raise(2);
        value.Value = 3;
        value.Value = 4;
        Told("always 2");

        owner.Object.Active = true;
        // Two values were missed while hidden, but showing the owner brings one call with the
        // latest value, not one for each change.
        Told("shown", "value 4");

        owner.Object.Destroy();
        signal.Raise(3);
        value.Value = 5;
        Told();
        Assert.False(signal.IsHeard);
    }

    [Fact]
    public void A_component_that_listens_to_several_signals_as_it_wakes_catches_up_with_one_call()
    {
        var other = new Signal();
        // Signals is set in this callback because OnWake already reads two entries from it; with
        // the empty default it would fail.
        var eager = new SceneObject("Eager").Add<Eager>(made => made.Signals = [signal, other]);
        Assert.Equal(1, eager.Calls);
        other.Raise();
        signal.Raise(0);
        Assert.Equal(3, eager.Calls);
    }

    [Fact]
    public void Listeners_may_come_and_go_while_they_are_told()
    {
        var leaver = new SceneObject("Leaver").Add<Quiet>();
        // This listener comes before the leaver's own, so the leaver is destroyed in the middle of
        // a round and must not be told in that round.
        signal.Add(_ => leaver.Object.Destroy());
        signal.Add(_ => signal.Add(_ => heard.Add("newcomer")));
        signal.Add(leaver, () => heard.Add("leaver"));
        signal.Raise(0);
        Told();
        signal.Raise(0);
        // The second round adds another newcomer, but one added during a round waits for the next,
        // so just the first is heard.
        Told("newcomer");
    }

    private void Told(params string[] expected)
    {
        Assert.Equal(expected, heard);
        heard.Clear();
    }

    private sealed class Quiet : Component;

    private sealed class Eager : Component
    {
        public object[] Signals { get; set; } = [];
        public int Calls { get; private set; }

        protected override void OnWake()
        {
            ((Signal<int>)Signals[0]).RefreshWhileShown(this, Show);
            ((Signal)Signals[1]).RefreshWhileShown(this, Show);
        }

        private void Show() => Calls++;
    }
}
