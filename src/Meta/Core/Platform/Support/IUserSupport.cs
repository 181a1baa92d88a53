namespace Pexa.Meta.Platform.Support;

/// <summary>The one way for screens to the help centre.</summary>
public interface IUserSupport
{
    void ShowFaq();
}
