using Kestro.UI.Base;
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows a toast when a team mate has left the running match for good.</summary>
public sealed class TeamMateNotices(IBattleInfoEventReceiver battle, IToastPublisher toasts)
    : IInitializable,
        IDisposable
{
    const string TeamMateLeft = "teammate_left_match_toast";

    IDisposable? _listening;

    public void Initialize() =>
        _listening = battle
            .TeamMatesWhoLeave()
            .Subscribe(name => toasts.Publish(new ToastModel(LabelModel.Alias(TeamMateLeft, TextPic.Escape(name)))));

    public void Dispose() => _listening?.Dispose();
}
