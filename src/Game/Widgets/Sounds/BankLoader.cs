using Orvo.Engine.Audio;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Loads sounds before they are needed.</summary>
public static class BankLoader
{
    /// <summary>All banks that the settings list under a key, such as the name of a scene.</summary>
    public static void LoadBanks(string key)
    {
        foreach (var path in OrvoSettings.Instance.GetBankPath(key)) LoadBank(path);
    }

    public static void LoadBank(string bankPath)
    {
        if (Sound.Banks.TryGetValue(bankPath, out var bank) && !bank.IsLoaded) bank.Load().ByItself();
    }

    /// <summary>None of these banks is still on its way. Starts those that nobody has asked for.</summary>
    public static bool AreLoaded(string key) =>
        OrvoSettings.Instance.GetBankPath(key).All(static path => !Sound.Banks.TryGetValue(path, out var bank) || bank.Load().IsCompleted);
}
