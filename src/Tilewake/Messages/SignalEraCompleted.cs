namespace Tilewake.Messages;

/// <summary>The player's people have learned all technologies of an era, at this moment.</summary>
public readonly record struct SignalEraCompleted(EEraType Era);
