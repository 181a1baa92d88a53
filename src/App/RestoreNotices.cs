using System.Collections.Concurrent;
using System.Globalization;
using Engine.Hosting;
using Engine.Injection;
using Pexa.Meta.PresentationModels;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>Tells the player in the window that damaged saves were replaced by their backup copy.</summary>
/// <param name="services">Gives the container of the running session; null while there is none.</param>
sealed class RestoreNotices(Func<Container?> services) : IFrameStep
{
    readonly ConcurrentQueue<RestoredPlayers> _waiting = [];
    readonly List<RestoredPlayers> _shown = [];
    Container? _session;

    /// <summary>Any thread may call it.</summary>
    public void Add(RestoredPlayers restored) => _waiting.Enqueue(restored);

    public void Frame(in FrameTime time)
    {
        if (services() is not { } session)
            return;

        // A restart of the session takes its dialogs down, so whatever the player has not closed is shown again.
        if (session != _session)
        {
            _session = session;
            _shown.ForEach(_waiting.Enqueue);
            _shown.Clear();
        }
        while (_waiting.TryDequeue(out var restored))
            Show(restored, session.Get<IDialogDataQueue>());
    }

    void Show(RestoredPlayers restored, IDialogDataQueue dialogs)
    {
        _shown.Add(restored);
        var message = restored.CopiedAt is { } time
            ? LabelModel.Alias("save_restored", time.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture))
            : LabelModel.Alias("save_lost");
        var notice = new MessagePopupData(
            LabelModel.Alias("system_message_warning_titile"),
            message,
            new PoolableButtonsPresentationModel(ButtonPresentationModel.OkButton),
            DialogsQueuePriority.System
        );
        notice.OnClose.Subscribe(_ => _shown.Remove(restored));
        dialogs.Enqueue(notice);
    }
}
