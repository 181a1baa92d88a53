namespace Engine.UI;

/// <summary>A behaviour that is told where in a view file it is written, so that errors while the game runs can name
/// that.</summary>
public interface IKnowsItsSource
{
    /// <param name="location">File and line.</param>
    void SetSource(string location);
}
