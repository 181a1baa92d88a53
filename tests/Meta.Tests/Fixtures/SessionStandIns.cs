/*
 * Lets a test act as the player in dialogs: it runs the session until the current dialog is of the
 * wanted kind, then answers and closes it. It can also tell whether the blocker queue holds an
 * item.
 */
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

static class SessionStandIns
{
    public static T AwaitDialog<T>(this Session session)
        where T : BaseDialogData
    {
        var current = session.Get<IDialogDataQueue>().CurrentItem;
        session.Until(() => current.Value is T);
        return (T)current.Value!;
    }

    /// <summary>Waits for the sheet that takes this kind of answer.</summary>
    public static void Answer<TAnswer>(this Session session, TAnswer answer)
        where TAnswer : struct
    {
        var sheet = session.AwaitDialog<StandInDialogData<TAnswer>>();
        // The answer is set before the close, so that code reacting to the close finds it.
        sheet.Answer = answer;
        sheet.Close();
    }

    public static bool IsBlocked(this Session session) =>
        session.Get<Infrastructure.IUIBlockerDataQueue>().CurrentItem.Value != null;
}
