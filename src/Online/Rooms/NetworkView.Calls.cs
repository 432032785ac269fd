/*
 * Lets code name the remote method itself, so that the compiler checks the values against its
 * parameters. Each form takes only the MethodInfo from the delegate, has RemoteMethods.NameOf turn
 * it into the name that travels, and passes that name and the values to the untyped Call. The
 * delegate is not run here and its target is ignored: the call is for this view's object. A method
 * without the remote mark makes NameOf throw before anything is sent.
 */
namespace Orvo.Online.Rooms;

// Typed calls: view.Call(To.All, SpawnBooster, kind, place). The second form of each is for methods that also take the CallInfo.
public sealed partial class NetworkView
{
    public void Call(Receivers to, Action method) => Call(to, RemoteMethods.NameOf(method.Method));
    /// <summary>
    /// The caller gives no CallInfo: RemoteMethod.Fit puts it into the last parameter where the
    /// call is received.
    /// </summary>
    public void Call(Receivers to, Action<CallInfo> method) => Call(to, RemoteMethods.NameOf(method.Method));
    /// <summary>
    /// Overloads share one name, so the receiver runs the first form that the values fit, which
    /// need not be the one named here.
    /// </summary>
    public void Call<T1>(Receivers to, Action<T1> method, T1 a1) => Call(to, RemoteMethods.NameOf(method.Method), a1);
    public void Call<T1>(Receivers to, Action<T1, CallInfo> method, T1 a1) => Call(to, RemoteMethods.NameOf(method.Method), a1);
    public void Call<T1, T2>(Receivers to, Action<T1, T2> method, T1 a1, T2 a2) => Call(to, RemoteMethods.NameOf(method.Method), a1, a2);
    public void Call<T1, T2>(Receivers to, Action<T1, T2, CallInfo> method, T1 a1, T2 a2) => Call(to, RemoteMethods.NameOf(method.Method), a1, a2);
    public void Call<T1, T2, T3>(Receivers to, Action<T1, T2, T3> method, T1 a1, T2 a2, T3 a3) => Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3);
    public void Call<T1, T2, T3>(Receivers to, Action<T1, T2, T3, CallInfo> method, T1 a1, T2 a2, T3 a3) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3);
    public void Call<T1, T2, T3, T4>(Receivers to, Action<T1, T2, T3, T4> method, T1 a1, T2 a2, T3 a3, T4 a4) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4);
    public void Call<T1, T2, T3, T4>(Receivers to, Action<T1, T2, T3, T4, CallInfo> method, T1 a1, T2 a2, T3 a3, T4 a4) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4);
    public void Call<T1, T2, T3, T4, T5>(Receivers to, Action<T1, T2, T3, T4, T5> method, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4, a5);
    public void Call<T1, T2, T3, T4, T5>(Receivers to, Action<T1, T2, T3, T4, T5, CallInfo> method, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4, a5);
    /// <summary>
    /// Six values are the most that the typed forms take; a method with more has to be called by
    /// its name.
    /// </summary>
    public void Call<T1, T2, T3, T4, T5, T6>(Receivers to, Action<T1, T2, T3, T4, T5, T6> method, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4, a5, a6);
    public void Call<T1, T2, T3, T4, T5, T6>(Receivers to, Action<T1, T2, T3, T4, T5, T6, CallInfo> method, T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        Call(to, RemoteMethods.NameOf(method.Method), a1, a2, a3, a4, a5, a6);
}
