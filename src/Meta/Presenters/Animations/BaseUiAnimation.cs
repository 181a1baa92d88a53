namespace Pexa.Meta.Presenters.Animations;

/// <summary>An animation that a view picks by name.</summary>
public abstract class BaseUiAnimation : SceneBehaviour
{
    public abstract void Play();
    public abstract void Stop();
}
