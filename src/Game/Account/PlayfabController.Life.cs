namespace Orvo.Game.Account;

// One client for the whole run: it comes with the first scene and outlives all others.
public partial class PlayfabController
{
    protected override void OnWake()
    {
        if (instance.Alive() is not null)
        {
            Object.Destroy();
            return;
        }
        instance = this;
        Object.Survive();
    }
}
