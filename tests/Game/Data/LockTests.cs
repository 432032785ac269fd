using Orvo.Game.Data;

namespace Orvo.Tests.Game.Data;

/// <summary>Whether an item is locked, by the answers of all who may lock it.</summary>
public sealed class LockTests : FreshGame
{
    private sealed record ClanLock(int Level) : ItemLock(LockedBy.Clan);

    private sealed class Roulette : Component;

    [Fact]
    public void An_item_is_locked_by_the_first_of_its_owners_that_still_lives()
    {
        var roulette = new SceneObject("Roulette").Add<Roulette>();
        Locks.Register(LockedBy.Roulette, static item => item == "TOKARI_86" ? new ItemLock(LockedBy.Roulette) : null, roulette);
        Assert.Equal((LockedBy.Roulette, null), (Locks.Of("TOKARI_86")?.By, Locks.Of("GOLDEN")));

        // Locks count in the order of LockedBy, and who registers later takes the place of the one before.
        Locks.Register(LockedBy.Clan, static item => item == "TOKARI_86" ? new ClanLock(1) : null);
        Locks.Register(LockedBy.Clan, static item => item == "TOKARI_86" ? new ClanLock(7) : null);
        Assert.Equal(new ClanLock(7), Locks.Of("TOKARI_86"));
        Assert.Equal(LockedBy.Roulette, Locks.Of("TOKARI_86", LockedBy.Roulette)?.By);

        roulette.Object.Destroy();
        Assert.Null(Locks.Of("TOKARI_86", LockedBy.Roulette));
        Loop.Reset();
        Assert.Null(Locks.Of("TOKARI_86"));
    }
}
