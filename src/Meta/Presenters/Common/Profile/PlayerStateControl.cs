using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Common;

/// <summary>A base for views that read the player without a model in between.</summary>
public class PlayerStateControl : UIElementBase
{
    protected PlayerState Container { get; private set; } = null!;

    [Inject]
    public void SetContainer(PlayerState container) => Container = container;
}
