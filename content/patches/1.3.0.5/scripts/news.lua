-- What is new in the game.

print("The feast of lanterns " .. require("feast").news)
