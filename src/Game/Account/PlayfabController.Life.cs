namespace Orvo.Game.Account;

// One client for the whole run: it comes with the first scene and outlives all others.
public partial class PlayfabController
{
    private static PlayfabController? known;

    public static PlayfabController? instance => known.Alive();

    protected override void OnWake()
    {
        if (instance is not null)
        {
            Object.Destroy();
            return;
        }
        known = this;
        Object.Survive();
    }
}
