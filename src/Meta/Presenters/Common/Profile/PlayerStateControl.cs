using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Base of views that read the player's state directly instead of through a model.</summary>
public class PlayerStateControl : UIElementBase
{
    protected PlayerState Container { get; private set; } = null!;

    [Inject]
    public void SetContainer(PlayerState container) => Container = container;
}
