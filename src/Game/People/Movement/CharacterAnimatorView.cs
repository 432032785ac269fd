using Orvo.Contract.Rooms;
using Orvo.Engine.Animation;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Movement;

/// <summary>Shows others how an avatar on foot moves his body; a few bytes beside his place.</summary>
public sealed class CharacterAnimatorView : NetworkComponent, IObserved
{
    private const int PartsOfOne = 100;

    // Each is sent as hundredths in one signed byte, so between -1.28 and 1.27.
    private static readonly int[] Shares = [Animator.Id("Vertical"), Animator.Id("Horizontal"), Animator.Id("Magnitude"), Animator.Id("Speed")];
    private static readonly int Sprint = Animator.Id("Sprint"), IdleRandom = Animator.Id("IdleRandom"), IdleAnimationIndex = Animator.Id("IdleAnimationIndex");

    private readonly PacketWriter message = new();
    private readonly float[] received = [0, 0, 0, 1];
    private bool isVarying;

    public Animator Animator { get; set; } = null!;

    /// <summary>Set while the avatar is on foot, also when he stands still. Otherwise nothing is sent or read.</summary>
    public bool IsOn { get; set; }

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (!IsOn) return [];
        // The number of the movement that a standing avatar makes now and then, from 1; 0 between them.
        var idle = Animator.GetFloat(IdleRandom) > 0.5f ? (int)Animator.GetFloat(IdleAnimationIndex) + 1 : 0;
        message.Clear().Byte((byte)(idle << 1 | (Animator.GetBool(Sprint) ? 1 : 0)));
        foreach (var share in Shares) message.Byte((byte)(sbyte)Math.Clamp(MathF.Round(Animator.GetFloat(share) * PartsOfOne), sbyte.MinValue, sbyte.MaxValue));
        return message.Written;
    }

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt)
    {
        if (!IsOn || state.Length != 1 + Shares.Length) return;
        Animator.SetBool(Sprint, (state[0] & 1) != 0);
        isVarying = state[0] >> 1 > 0;
        if (isVarying) Animator.SetFloat(IdleAnimationIndex, (state[0] >> 1) - 1);
        for (var i = 0; i < Shares.Length; i++) received[i] = (sbyte)state[1 + i] / (float)PartsOfOne;
    }

    protected override void OnFrame()
    {
        if (!IsOn || Owner is not { IsLocal: false }) return;
        const float Damping = 0.1f;
        for (var i = 0; i < Shares.Length; i++) Animator.SetFloat(Shares[i], received[i], Damping);
        Animator.SetFloat(IdleRandom, isVarying ? 1 : 0, Damping);
    }
}
