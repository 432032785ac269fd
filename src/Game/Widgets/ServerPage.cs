using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>A place for what the server tells: a waiting sign, then the content, or a message and a button to try again.</summary>
internal sealed class ServerPage : Component
{
    private Component content = null!, failure = null!;
    private WaitingSign waiting = null!;
    private Func<Task<bool>> load = null!;
    // The number of the last try to load.
    private int round;

    /// <param name="load">Fills the content; false when the server could not be asked.</param>
    public static ServerPage Make(Component content, Func<Task<bool>> load)
    {
        var made = New<ServerPage>("From the server").Hugging();
        (made.content, made.load) = (content, load);
        return made.Holds(
            content.Fill().Hidden(),
            made.waiting = WaitingSign.Make(84).Pin(Place.Middle),
            made.failure = Column(24, across: Align.Middle, name: "Failure").Pin(Place.Middle).Hidden().Holds(
                Text(align: Align.Middle).Says("serverSilent"),
                Button("", made.Load, "Try again").Says("tryAgain")));
    }

    public void Load() => Run(++round).ByItself("A page of the server");

    private async Task Run(int own)
    {
        content.Object.Active = failure.Object.Active = false;
        waiting.Show(true);
        var isThere = false;
        try
        {
            isThere = await load();
        }
        finally
        {
            // The content may have been asked for again meanwhile; then only the later answer counts.
            if (own == round && !IsDestroyed)
            {
                waiting.Show(false);
                content.Object.Active = isThere;
                failure.Object.Active = !isThere;
            }
        }
    }
}
