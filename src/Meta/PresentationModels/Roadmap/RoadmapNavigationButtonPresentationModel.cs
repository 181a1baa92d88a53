namespace Pexa.Meta.PresentationModels;

/// <summary>A button at the edge of the roadmap or the season pass, which scrolls to a reward.</summary>
public interface IRoadmapNavigationButtonPresentationModel
{
    IObservable<Unit> OnClick { get; }
    void Click();
}

public class RoadmapNavigationButtonPresentationModel : IRoadmapNavigationButtonPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();

    public virtual IObservable<Unit> OnClick => _onClick;

    public virtual void Click() => _onClick.Raise();
}
