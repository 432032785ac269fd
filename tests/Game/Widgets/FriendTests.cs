/*
 * Checks the way a friend is removed during a match: the adapter asks through the confirmation
 * dialog, then the backend decides, and then the local list changes and the callback runs. The
 * match and the backend are small fakes placed in the static Current slots. These slots and the
 * friend list outlive the test, so they are emptied in the finally block.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public sealed class FriendTests : World
{
    private sealed class Hud : Component;

    private sealed class Match(Component hud) : IMatch
    {
        public GameType GameType => GameType.Race;
        public string VoiceChannel => "";
        public Transform? Player => null;
        public IEnumerable<Collider?> Characters => [];
        public Component Hud => hud;
        public void PlayQueued(string clip) { }
    }

    private sealed class Backend : IBackendSession
    {
        /// <summary>
        /// Null means that the server agrees, and a text is its reason to refuse. The task is
        /// already finished when it is returned, so the answer needs no waiting.
        /// </summary>
        public string? Problem { get; set; }
        public bool IsSignedIn => true;
        public bool accountBanned => false;
        public Task<string?> RemoveFriend(string playerId) => Task.FromResult(Problem);
    }

    [Fact]
    public void In_a_match_a_friend_goes_only_after_a_yes_and_when_the_server_agrees()
    {
        // Names in advance the refusal that the second attempt below brings about.
        Expect("The server is away.");
        LocalizationService.Instance.Localization = "English";
        var backend = new Backend();
        (Current<IMatch>.It, Current<IBackendSession>.It) = (new Match(new SceneObject("hud").Add<Hud>()), backend);
        // Two entries share the id B, so one removal takes the list from 3 to 1. One of their
        // names carries markup, which must not reach the dialog's text.
        Social.Now.Friends = [new Friend("A", "Ann"), new Friend("B", "<b>Bob</b>"), new Friend("B", "Bob")];
        try
        {
            ConfirmationController.Create();
            var removed = 0;
            var loading = new SceneObject("loading") { Active = false };
            var friends = new GameFriendsRemoverAdapter(new GameAnimationServiceAdapter(loading));

            Ask("noButton");
            Assert.Equal((3, 0), (Social.Now.Friends.Count, removed));
            backend.Problem = "The server is away.";
            Ask("yesButton");
            // After a refusal the list is unchanged, the callback has not run, and the loading
            // sign is put away again.
            Assert.Equal((3, 0, false), (Social.Now.Friends.Count, removed, loading.Active));
            backend.Problem = null;
            Ask("yesButton");
            Assert.Equal((1, 1), (Social.Now.Friends.Count, removed));

            // One frame opens the question, and five more let the answer and the server's reply
            // take effect. The callback counts removals, not entries, so it adds 1 although two
            // entries go.
            void Ask(string answer)
            {
                friends.RemoveFromFriends("B", () => removed++);
                Play();
                Assert.Contains("Bob", Scenes.Find("text", hidden: true)!.Get<Label>()!.Text);
                Assert.DoesNotContain("<b>", Scenes.Find("text", hidden: true)!.Get<Label>()!.Text);
                Scenes.Find(answer, hidden: true)!.Get<Button>()!.Click();
                Play(5);
            }
        }
        finally
        {
            (Current<IMatch>.It, Current<IBackendSession>.It) = (null, null);
            Social.Now.Friends = [];
        }
    }
}
