/*
 * Plays the first start from the agreement to the garage, then starts once more to see that the
 * stored answers lead straight there. The constructor opens the store in a temporary folder and
 * registers an empty garage scene; Start loads the start menu, and Press works its controls by
 * object name. What the server was asked, what the store holds and what the event log contains are
 * compared on the way.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Shell;

/// <summary>From the first picture to the garage, as a newcomer and as somebody who comes back.</summary>
public sealed class NewcomerTests : SignInWorld
{
    private readonly string garage = OrvoSettings.Instance.GarageSceneNameIgnoreRoulette;
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-newcomer").FullName;

    public NewcomerTests()
    {
        Store.Open(folder);
        Scenes.Register(garage, static () => { });
        // The server grants Ann whatever name was asked for, so the name checked at the end comes
        // from its answer. Other requests get null here.
        backend.Answer = static asked =>
            asked.StartsWith("user/changeUserId") ? new ScriptResult { Response = new ServerResponse { s = true, d = "Ann" } } : null;
    }

    private string Log => Path.Combine(folder, "events.jsonl") is var log && File.Exists(log) ? File.ReadAllText(log) : "";

    public override void Dispose()
    {
        Store.Main.Save();
        Store.Device.Save();
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nothing_happens_before_the_newcomer_has_agreed_and_then_he_is_never_asked_again(bool mayLog)
    {
        Start();
        PlayUntil(static () => Eyes.See("Accept and play"));
        Press("Русский");
        Assert.True(Eyes.See("Принять и играть"));
        Press("English");
        Press("eulaAccept");
        PlayUntil(static () => Eyes.See("May Orvo keep a log"));
        Assert.Empty(backend.Asked);

        Press(mayLog ? "gdprAllow" : "gdprRefuse");
        PlayUntil(static () => Eyes.See("How do you want to sign in?"));
        Assert.False(Eyes.See("You keep your garage"));
        Assert.Empty(backend.Asked);
        Press("androidButton");
        PlayUntil(static () => Eyes.See("What shall we call you?"));
        Assert.Equal((true, mayLog), (Store.Main.GetBool("EULA"), Store.Main.GetBool("GDPR")));
        // If he refuses, the events logged before the question are deleted as well.
        Assert.All(["ShowEULA", "ShowGDPRResponse", "UserProperties"], happened => Assert.Equal(mayLog, Log.Contains(happened)));
        Press("takeName");
        PlayUntil(() => Scenes.Active.Name == garage);
        Assert.Equal("Ann", Identity.Now.DisplayName);

        // No button is pressed this time: a question that came up again would keep the garage from
        // opening.
        Start();
        PlayUntil(() => Scenes.Active.Name == garage);
        Assert.False(Store.Main.GetBool("langSetThisSession"));
    }

    private static void Start()
    {
        Scenes.Register("Start", static () => Canvas.Create("canvas").Holds(SceneLoader.MakeStartMenu()));
        Scenes.Load("Start");
        ShellServices.Start();
        Play(3);
    }

    /// <summary>
    /// A toggle is switched on, not flipped. Hidden objects are not found, so pressing something
    /// that isn't on the screen fails the test.
    /// </summary>
    private static void Press(string name)
    {
        var thing = Scenes.Find(name, hidden: false)!;
        if (thing.Get<Button>() is { } button) button.Click();
        else thing.Get<Toggle>()!.Value = true;
        Play(2);
    }
}
