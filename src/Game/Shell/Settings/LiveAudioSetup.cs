using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>How loud the player hears each of the others in his match: those who are there when the page opens.</summary>
internal sealed class LiveAudioSetup : Component
{
    protected override void OnEnabled()
    {
        Object.DestroyChildren();
        if (Current<IVoiceVolume>.It is not { } voices) return;
        // Players choose their names: they are letters and never tags.
        foreach (var (id, name, volume) in voices.Others)
            this.Holds(SettingsScreen.Item(name, Text(name).With(static label => label.Plain = true),
                Slider(0, 1, volume, value => voices.SetPlayerVolume(id, value))));
    }
}
