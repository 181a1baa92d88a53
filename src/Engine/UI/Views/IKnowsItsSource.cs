namespace Engine.UI;

/// <summary>A behaviour that is told where it is written, for mistakes that only show while the game runs.</summary>
public interface IKnowsItsSource
{
    /// <param name="place">File and line.</param>
    void SetSource(string place);
}
