/*
 * Feeds raw input to the static Devices, lets frames pass with Play, and checks what Devices and
 * the actions of an ActionMap then report. What is fed shows only after a frame, and presses and
 * releases last for one frame. The last test goes a step further out: it plugs virtual gamepads
 * into SDL and hands SDL's events to Gamepads, which passes them on to Devices.
 */
using Orvo.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Orvo.Tests.Engine.Hands;

public sealed class InputTests : FreshGame
{
    [Fact]
    public void An_action_answers_to_every_device_and_names_the_one_used()
    {
        var map = new ActionMap("Game");
        var gas = map.Add("Gas", Key.W, PadAxis.RightTrigger);
        // Two bindings for one action: four keys that act as directions, and a stick with two
        // axes.
        var move = map.Add("Move", Binding.Directions(Key.A, Key.D, Key.S, Key.W), Binding.Stick(PadAxis.LeftX, PadAxis.LeftY));
        Devices.Feed(Key.W, true);
        Play();
        Assert.True(gas.WasPressed);
        Assert.Equal((1, DeviceKind.Keyboard), (gas.Value, gas.Device));
        Play();
        Assert.False(gas.WasPressed);
        Assert.True(gas.IsHeld);
        Devices.Feed(Key.D, true);
        Play();
        // W is still down, so this is a diagonal. Its length must be 1 and not 1.414, or going
        // diagonally would be faster.
        Assert.Equal(1, move.Direction.Length(), 4);
        Devices.LetGo();
        Play();
        Assert.True(gas.WasReleased);

        Devices.Feed(PadAxis.RightTrigger, 0.6f);
        // A stick at rest is never quite in its middle.
        Devices.Feed(PadAxis.LeftX, 0.05f);
        Play();
        // The value may come out somewhat below the 0.6 that was fed, but not above it.
        Assert.InRange(gas.Value, 0.5f, 0.6f);
        Assert.Equal(DeviceKind.Gamepad, gas.Device);
        Assert.Equal(Vector2.Zero, move.Direction);
        map.IsOn = false;
        Play();
        // The trigger is still at 0.6; an action of a map that is off reads as untouched all the
        // same.
        Assert.Equal((0, false), (gas.Value, gas.IsHeld));
        // Brought back to rest because Devices is shared and would carry the 0.6 onwards.
        Devices.Feed(PadAxis.RightTrigger, 0);
    }

    [Fact]
    public void A_key_tapped_within_one_frame_is_seen_and_the_mouse_is_finger_zero()
    {
        // Down and up arrive before a frame has looked, so the key is already up when Play runs.
        // The press has to be remembered apart from the state.
        Devices.Feed(Key.Space, true);
        Devices.Feed(Key.Space, false);
        Play();
        Assert.True(Devices.WasPressed(Key.Space));

        Devices.FeedPointer(new Vector2(10, 20), Vector2.Zero);
        Devices.Feed(MouseButton.Left, true);
        // A real finger gets id 1, since the left mouse button takes part as finger 0.
        Devices.FeedTouch(1, new Vector2(300, 300), TouchPhase.Began);
        Play();
        Assert.Equal([(0, TouchPhase.Began), (1, TouchPhase.Began)], Devices.Touches.Select(touch => (touch.Id, touch.Phase)));
        Devices.FeedPointer(new Vector2(15, 20), new Vector2(5, 0));
        Play();
        Assert.Equal(new Vector2(5, 0), Devices.Touches[0].Move);
        // The finger that sent nothing in this frame turns from Began to Still by itself.
        Assert.Equal(TouchPhase.Still, Devices.Touches[1].Phase);
        Devices.Feed(MouseButton.Left, false);
        Devices.FeedTouch(1, new Vector2(300, 300), TouchPhase.Ended);
        // Two frames, because a finger that is lifted stays in the list for one frame as Ended.
        Play(2);
        Assert.Empty(Devices.Touches);
    }

    [Fact]
    public void Two_taps_within_one_frame_are_two()
    {
        var map = new ActionMap("Game");
        var gear = map.Add("Gear", Key.E);
        // Down, up, down, up: the presses are counted, not merely noticed, so gear changes are not
        // lost at a low frame rate.
        foreach (var down in new[] { true, false, true, false })
        {
            Devices.Feed(MouseButton.Left, down);
            Devices.Feed(Key.E, down);
        }
        Play();
        Assert.Equal((2, 2, 2), (Devices.Presses(MouseButton.Left), Devices.Presses(Key.E), gear.Presses));
        // A touch has one phase a frame, so the button that is already up shows Began now and
        // Ended only in the next frame. Both taps make one touch here.
        Assert.Equal([(0, TouchPhase.Began)], Devices.Touches.Select(touch => (touch.Id, touch.Phase)));
        Play();
        Assert.Equal((0, 0, 0), (Devices.Presses(MouseButton.Left), Devices.Presses(Key.E), gear.Presses));
        Assert.Equal([(0, TouchPhase.Ended)], Devices.Touches.Select(touch => (touch.Id, touch.Phase)));
    }

    [Fact]
    public void A_key_pressed_in_a_screen_is_no_press_for_the_game_after_it()
    {
        // The map is off while the key goes down, as it would be while a screen takes the keys.
        var map = new ActionMap("Game") { IsOn = false };
        var chat = map.Add("Chat", Key.Enter);
        Devices.Feed(Key.Enter, true);
        Play();
        map.IsOn = true;
        Play();
        // Held is the state of the key, pressed is a change that the map saw. The change came
        // while it was off, so only a release and a new press count.
        Assert.Equal((true, false), (chat.IsHeld, chat.WasPressed));
        Devices.Feed(Key.Enter, false);
        Play();
        Devices.Feed(Key.Enter, true);
        Play();
        Assert.True(chat.WasPressed);
    }

    [Fact]
    public unsafe void Any_gamepad_plays_and_one_that_is_unplugged_takes_no_other_with_it()
    {
        Assert.SkipUnless(SDL_Init(SDL_InitFlags.SDL_INIT_GAMEPAD), "There are no gamepads here: " + SDL_GetError());
        var gamepads = new Gamepads();
        var (first, second) = (Plug(), Plug());
        // The same button is pressed on one gamepad and then on the other; Devices doesn't tell
        // them apart.
        Press(first, down: true);
        Assert.True(Devices.IsHeld(PadButton.South));
        Press(first, down: false);
        Press(second, down: true);
        Assert.True(Devices.IsHeld(PadButton.South));

        // Unplugged with its button still down. The button must not stay held for ever, and the
        // first gamepad must go on working.
        SDL_DetachVirtualJoystick(second);
        Listen();
        Assert.False(Devices.IsHeld(PadButton.South));
        Press(first, down: true);
        Assert.True(Devices.IsHeld(PadButton.South));
        Assert.NotNull(Devices.Gamepad);
        SDL_DetachVirtualJoystick(first);
        Listen();
        Assert.Null(Devices.Gamepad);

        SDL_JoystickID Plug()
        {
            // SDL reads the size of the description from version, so it has to be filled in. The
            // type makes SDL treat the joystick as a gamepad.
            var kind = new SDL_VirtualJoystickDesc
            {
                version = (uint)sizeof(SDL_VirtualJoystickDesc),
                type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
                naxes = 6,
                nbuttons = 15,
            };
            var id = SDL_AttachVirtualJoystick(&kind);
            Listen();
            return id;
        }

        void Press(SDL_JoystickID id, bool down)
        {
            // This only changes the virtual device; the event comes with the update in Listen, and
            // what Devices reports with the frames after it.
            SDL_SetJoystickVirtualButton(SDL_GetJoystickFromID(id), 0, down);
            Listen();
            Play(2);
        }

        void Listen()
        {
            SDL_UpdateGamepads();
            SDL_Event happened;
            // Takes gamepad events one at a time, from axis motion to removal, until none is left.
            // Events of other kinds stay in the queue.
            while (SDL_PeepEvents(&happened, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION,
                (uint)SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED) == 1)
                gamepads.Take(happened);
        }
    }
}
