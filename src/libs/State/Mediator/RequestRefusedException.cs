namespace Kestro.Mediator;

/// <summary>Reports that a request was refused from outside, for example by a server. That is a valid answer for the
/// subscriber, not a fault of the program.</summary>
/// <param name="reason">Name of the error code.</param>
public sealed class RequestRefusedException(string? reason) : InvalidOperationException(reason);
