namespace Pexa.Meta.PresentationModels;

/// <summary>A count-down.</summary>
public interface ITimerLabelModel
{
    DateTime EndTimer { get; }

    /// <summary>Of a text that stands before the time.</summary>
    string? Alias { get; }
}

public sealed record TimerLabelModel(DateTime EndTimer, string? Alias = null) : ITimerLabelModel;
