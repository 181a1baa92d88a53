namespace Pexa.Meta.PresentationModels;

/// <summary>At the edge of a track of rewards; the track scrolls when it is clicked.</summary>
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
